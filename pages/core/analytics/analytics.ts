import { APP_ID, APP_NAME } from '#contract/client-identity.ts';
import { userAgentInfo } from '#pages/base/user-agent-info.ts';
import { getPageName } from '../page-paths.ts';
import { serviceSettings } from '../service-settings.ts';
import { readStoredJson, STORAGE_KEYS } from '../storage-keys.ts';
import type { AnalyticsSdk } from './analytics-sdk.ts';
import { captureCampaign } from './campaign-parameters.ts';

export interface AnalyticsEvent {
  /** The event's name. */
  readonly id: string;
  readonly [property: string]: unknown;
}

const EVENTS_WITHOUT_OPTION = ['upload_image_result', 'upload_image_click', 'upload_image_drag'];
/** The library fetches scripts of its maker for tools that we do not use; none may run beside the bridge. */
const NO_SCRIPT = 'data:,';
/** These would hold titles of tasks, which are the user's first words, and texts and links of answers. */
const PRIVATE_PROPERTIES = ['$title', 'page_title', '$element_content', '$element_target_url'];

let starting: Promise<AnalyticsSdk> | undefined;

const reportAddress = (): string => {
  const { analyticsOrigin } = serviceSettings();
  return analyticsOrigin && `${analyticsOrigin}/tessik-reporter/api/report?project=OrbiskAgent`;
};

/** Does something with the library, which is loaded at first use; nothing in builds without an address for it. */
async function withSdk(work: (sdk: AnalyticsSdk, address: string) => void): Promise<void> {
  const address = reportAddress();
  if (!address) return;
  try {
    work(await (starting ??= startSdk(address)), address);
  } catch (error) {
    starting = undefined;
    console.error('Failed to report an event:', error);
  }
}

async function startSdk(address: string): Promise<AnalyticsSdk> {
  const { default: sdk } = await import('sa-sdk-javascript');
  sdk.use('SensorsChannel', {});
  sdk.registerPropertyPlugin({
    properties: ({ properties }) => {
      for (const name of PRIVATE_PROPERTIES) if (name in properties) properties[name] = '';
    },
  });
  sdk.init({
    server_url: address,
    is_track_single_page: true,
    use_client_time: true,
    show_log: false,
    send_type: 'ajax',
    heatmap: { clickmap: 'default', scroll_notice_map: 'not_collect' },
    heatmap_url: NO_SCRIPT,
    vtrack_url: NO_SCRIPT,
    quenlo_user_id: localStorage.getItem(STORAGE_KEYS.anonymousRealUserId) ?? '',
  });
  const campaign = captureCampaign(location.href);
  sdk.registerPage({
    current_url: location.href,
    referrer: document.referrer,
    page_title: document.title,
    project_name: __BUILD_LOCALE__ === 'zh' ? 'inland-agent' : 'foreign-agent',
    client: 'desktop',
    web_device: 'electron',
    os: userAgentInfo.osName,
    browser: userAgentInfo.browserName,
    env: 'prod',
    device: 'electron',
    app_id: APP_ID,
    app_name: APP_NAME,
    version_tag: '',
    ...campaign,
  });
  if (Object.keys(campaign).length > 0) sdk.quick('autoTrack', campaign);
  return sdk;
}

/** Called once when a page has drawn itself. */
export const initAnalytics = (): Promise<void> => withSdk(() => {});

export function trackEvent({ id, ...properties }: AnalyticsEvent): Promise<void> {
  return withSdk((sdk, address) =>
    sdk.track(id, {
      ...properties,
      page: getPageName(location.pathname),
      ...(!EVENTS_WITHOUT_OPTION.includes(id) && { $option: { server_url: address } }),
    }),
  );
}

/** Adds properties to every later event of the page. */
export function registerPageProps(properties: Readonly<Record<string, unknown>>): Promise<void> {
  return withSdk((sdk) => {
    sdk.registerPage(properties);
    sdk.quick('autoTrack', properties);
  });
}

export const loginAnalytics = (userId: string): Promise<void> => withSdk((sdk) => sdk.login(userId));

/** Reports the first activity of a device. */
export function trackAgentActiveOnce(deviceKey = '', userKey = ''): void {
  const stored = readStoredJson(STORAGE_KEYS.activeDevices);
  const known: unknown[] = Array.isArray(stored) ? stored : [];
  if (known.includes(deviceKey)) return;
  localStorage.setItem(STORAGE_KEYS.activeDevices, JSON.stringify([...known, deviceKey]));
  void trackEvent({ id: 'agent_active', device_id: userKey, real_device_id: deviceKey, quenlo_user_id: userKey });
}
