import { useEffect } from 'react';
import { renewGoogleTokens } from '#pages/core/google-tokens.ts';
import { retry } from '#pages/core/retry.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';

const CHECK_MS = 300_000;

/** Google lets connectors in for an hour. As long as the application runs their time doesn't end, for scheduled tasks too. */
export function useGoogleRenewal(): void {
  const isUsed = useAppSelector(({ user }) => Boolean(user.userExtraInfo?.google_auth_json));
  useEffect(() => {
    if (!isUsed) return undefined;
    let isOver = false;
    const renew = () => void retry(() => renewGoogleTokens(undefined, 2 * CHECK_MS), { isWanted: () => !isOver });
    renew();
    const timer = setInterval(renew, CHECK_MS);
    return () => {
      isOver = true;
      clearInterval(timer);
    };
  }, [isUsed]);
}
