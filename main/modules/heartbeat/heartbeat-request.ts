import { app } from 'electron';
import { APP_ID, BIZ_ID, VERSION_CODE } from '#contract/client-identity.ts';
import { isZh } from '#main/config/env.ts';
import { DOMAIN_URL } from '#main/config/service.ts';
import { getUserInfo } from '#main/modules/store/settings-store.ts';
import { getStandardUserAgent } from '#main/utils/user-agent.ts';

const HEARTBEAT_API_PATH = '/trelvo/api/v1/chat/desktop_heartbeat';
const OS_NAMES: Partial<Record<NodeJS.Platform, string>> = { darwin: 'Mac', win32: 'Windows' };

export function getHeartbeatUrl(now = new Date()): string {
  const { realUserID, userID } = getUserInfo();
  const query = new URLSearchParams({
    device_platform: 'web',
    is_desktop: '1',
    biz_id: String(BIZ_ID),
    app_id: APP_ID,
    version_code: VERSION_CODE,
    desktop_version: app.getVersion(),
    unix: String(now.getTime()),
    // Counted east of Greenwich; the language counts west.
    timezone_offset: String(-now.getTimezoneOffset() * 60),
    lang: isZh ? 'zh' : 'en',
    os_name: OS_NAMES[process.platform] ?? 'Unknown',
    user_id: realUserID || userID || '0',
  });
  return `${DOMAIN_URL}${HEARTBEAT_API_PATH}?${query.toString()}`;
}

export const getHeartbeatHeaders = () => ({
  'Content-Type': 'application/json',
  'User-Agent': getStandardUserAgent(),
  Origin: DOMAIN_URL,
  Referer: `${DOMAIN_URL}/`,
});
