import { trackEvent } from '../analytics/analytics.ts';
import { reportMetric } from '../api/metrics.ts';
import { clearToken } from './token-storage.ts';
import { clearUserRecord } from './user-record-store.ts';

/** The shell replaces this window by the sign-in window. */
export function openLogin(scene?: string): void {
  const origin = scene || 'unknown';
  if (scene) void trackEvent({ id: 'login_popup_view', login_enter_scene: scene });
  // Somebody else may sign in next.
  clearUserRecord();
  clearToken();
  void desktopAPI.navigateToLogin(`login:open_login_modal_${origin}`);
  reportMetric({ name: 'electron_login_modal', tags: { origin } }).catch(() => {});
}
