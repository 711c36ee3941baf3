import { useEffect, useEffectEvent, useState, type ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { type SupabaseIntegration, useSupabaseIntegration } from './use-supabase-integration.ts';
import styles from './Supabase.module.css';

interface SupabaseAccountProps {
  /** Nobody asked for this dialog: the sign-in window waits for a click. */
  readonly isUnasked?: boolean;
  /** The sign-in begins by itself, and nothing is shown meanwhile. */
  readonly onSignIn?: () => void;
  /** What is shown of an account that is there. */
  readonly children: (supabase: SupabaseIntegration) => ReactNode;
}

/** Without an account, connecting one comes first. */
export function SupabaseAccount({ isUnasked, onSignIn, children }: SupabaseAccountProps) {
  const supabase = useSupabaseIntegration();
  const { account, loading, connectSupabase } = supabase;
  const isConnected = useAppSelector(({ user }) => Boolean(user.userExtraInfo?.supabase_config_list?.length));
  const isMissing = !isConnected && account.state === 'ready';
  // When the provider refuses an account that is in use, whoever uses it asks for the sign-in.
  const [wasConnected, setWasConnected] = useState(isConnected);
  if (isConnected && !wasConnected) setWasConnected(true);

  const signIn = useEffectEvent(() => {
    if (isUnasked || wasConnected) return;
    onSignIn?.();
    void connectSupabase();
  });
  useEffect(() => {
    if (isMissing) signIn();
  }, [isMissing]);

  if (isConnected) return children(supabase);
  if (account.state === 'failed') return <LoadFailure onRetry={account.reload} />;
  if (!isMissing) return <LateLoader />;
  return (
    <div className={styles.missing}>
      <p className={styles.text}>{t('no_supabase_account')}</p>
      <Button variant="black" loading={loading} onClick={() => void connectSupabase()}>
        {t('connect_supabase_account')}
      </Button>
    </div>
  );
}
