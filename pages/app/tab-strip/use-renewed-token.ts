import { useEffect } from 'react';
import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';

/** A sign-in that was completed in the browser while this window is open: all tabs read the token from the storage. */
export function useRenewedToken(): void {
  useEffect(() => {
    const takeToken = async () => {
      const { accessToken } = await desktopAPI.getTokens();
      if (accessToken) localStorage.setItem(STORAGE_KEYS.token, accessToken);
    };
    return desktopAPI.onAuthCallbackSuccess(() => void takeToken());
  }, []);
}
