import { trackEvent } from '../analytics/analytics.ts';
import { reportMetric } from '../api/metrics.ts';
import { appStore } from '../store/app-store.ts';
import { logout } from '../store/shared-actions.ts';
import { clearToken } from './token-storage.ts';

/** The shell replaces this window by the sign-in window. */
export function openLogin(scene?: string): void {
  const origin = scene || 'unknown';
  if (scene) void trackEvent({ id: 'login_popup_view', login_enter_scene: scene });
  // Somebody else may sign in next, and this page may still be there with unsaved work.
  appStore.dispatch(logout());
  clearToken();
  void desktopAPI.navigateToLogin(`login:open_login_modal_${origin}`);
  reportMetric({ name: 'electron_login_modal', tags: { origin } }).catch(() => {});
}
