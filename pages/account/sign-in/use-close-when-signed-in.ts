import { useEffect, useEffectEvent } from 'react';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';

/** A page that was still starting may turn out to be signed in. */
export function useCloseWhenSignedIn(isOpen: boolean, close: () => void): void {
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  const leave = useEffectEvent(close);
  useEffect(() => {
    if (isOpen && isLogin && isLoggedIn()) leave();
  }, [isOpen, isLogin]);
}
