import { APP_ID, BIZ_ID, DESKTOP_VERSION, VERSION_CODE } from '#contract/client-identity.ts';
import { userAgentInfo } from '#pages/base/user-agent-info.ts';
import { getDeviceId, getTabDeviceId, getUuid } from '../sign-in/device-ids.ts';
import { getToken } from '../sign-in/token-storage.ts';
import { readUserRecord } from '../sign-in/user-record-store.ts';
import { appStore } from '../store/app-store.ts';

export type QueryValues = Readonly<Record<string, string | number | undefined>>;

/** Chromium's own additions to the browser's self-description. */
type DescribedNavigator = Navigator & { readonly deviceMemory?: number };

/**
 * Tells the service who is asking, and with what: added to every request, in this order, which the signature covers.
 * What is missing travels as the words "null" and "undefined", as the service expects.
 */
export function buildPublicParams(timeMs: number, isSignInCodeRequest = false): QueryValues {
  const { deviceMemory, hardwareConcurrency, language, platform } = navigator as DescribedNavigator;
  const user = readUserRecord();
  return {
    device_platform: 'web',
    biz_id: BIZ_ID,
    app_id: APP_ID,
    version_code: VERSION_CODE,
    unix: timeMs,
    timezone_offset: -new Date().getTimezoneOffset() * 60,
    is_desktop: 1,
    desktop_version: DESKTOP_VERSION,
    lang: __BUILD_LOCALE__,
    uuid: String(getUuid()),
    device_id: (isSignInCodeRequest ? getDeviceId() : getTabDeviceId()) || 0,
    os_name: userAgentInfo.osName,
    browser_name: userAgentInfo.browserName,
    device_memory: deviceMemory || undefined,
    cpu_core_num: hardwareConcurrency || undefined,
    browser_language: language || undefined,
    browser_platform: platform || undefined,
    ...(!isSignInCodeRequest && {
      // The sign-in window has no store.
      user_id: appStore?.getState().user.realUserID || user?.realUserID || 0,
      op_ticket: String(user?.op_ticket),
    }),
    screen_width: screen.width,
    screen_height: screen.height,
    ...(!isSignInCodeRequest && { token: getToken() || 'null' }),
  };
}
