import { useState } from 'react';
import { FallbackAvatarIcon } from '#pages/icons/account-icons.tsx';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import styles from './ProfileMenu.module.css';

export function UserPicture({ address }: { readonly address: string }) {
  const [hasFailed, setHasFailed] = useState(false);
  const handleError = () => {
    setHasFailed(true);
    void trackEvent({ id: 'avatar_load_error', avatar: address.length });
  };
  return (
    <span className={styles.picture}>
      {address && !hasFailed ? (
        <img src={address} alt="" referrerPolicy="no-referrer" crossOrigin="anonymous" onError={handleError} />
      ) : (
        <FallbackAvatarIcon />
      )}
    </span>
  );
}
