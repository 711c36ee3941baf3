import { useEffect } from 'react';
import { loginAnalytics, registerPageProps, trackEvent } from '#pages/core/analytics/analytics.ts';
import { getDeviceId } from '#pages/core/sign-in/device-ids.ts';
import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';

/** What is measured of every page: its start, and how long each user has had it open. */
export function usePageAnalytics(): void {
  const { isLogin, userID, realUserID } = useAppSelector(({ user }) => user);

  useEffect(() => {
    if (location.pathname === '/') void trackEvent({ id: 'link_origin', origin: location.origin || '直接打开' });
    void trackEvent({ id: 'web_launch' });
  }, []);

  useEffect(() => {
    const device = getDeviceId() ?? '';
    void registerPageProps({
      quenlo_user_id: localStorage.getItem(STORAGE_KEYS.anonymousRealUserId) ?? '',
      real_device_id: device,
      device_id: device,
    });
    void trackEvent({ id: 'page_view' });
    const start = performance.now();
    return () => void trackEvent({ id: 'page_duration', duration: performance.now() - start });
  }, [realUserID]);

  useEffect(() => {
    if (isLogin) void loginAnalytics(userID);
  }, [isLogin, userID]);
}
