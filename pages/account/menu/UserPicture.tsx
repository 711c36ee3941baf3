import { useState } from 'react';
import { FallbackAvatarIcon } from '#pages/icons/account-icons.tsx';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { useConnectionReturns } from '#pages/core/push/connection-state.ts';
import styles from './ProfileMenu.module.css';

export function UserPicture({ address }: { readonly address: string }) {
  // What failed without a network is worth another try when it returns.
  const returns = useConnectionReturns();
  const [failedAt, setFailedAt] = useState<number>();
  const handleError = () => {
    setFailedAt(returns);
    void trackEvent({ id: 'avatar_load_error', avatar: address.length });
  };
  return (
    <span className={styles.picture}>
      {address && failedAt !== returns ? (
        <img src={address} alt="" referrerPolicy="no-referrer" crossOrigin="anonymous" onError={handleError} />
      ) : (
        <FallbackAvatarIcon />
      )}
    </span>
  );
}
