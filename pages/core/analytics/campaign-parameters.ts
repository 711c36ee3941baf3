import { readStoredJson } from '../storage-keys.ts';

const STORAGE_KEY = 'ads_sensor_params';
const PREFIX = 'wv_ads_';
/** Other query values are the user's own business. */
const CAMPAIGN_PARAMETER = /^(utm_\w+|gclid|gbraid|wbraid|fbclid|msclkid|ttclid|twclid|li_fat_id)$/;

type Parameters = Readonly<Record<string, unknown>>;

/** What the address says of the advertisement that led here, or what an earlier one said; kept for later pages. */
export function captureCampaign(address: string): Parameters {
  const stored = (readStoredJson(STORAGE_KEY) as Parameters | undefined) ?? {};
  const [page = '', query = ''] = address.split('?');
  const found = [...new URLSearchParams(query.split('#')[0])].filter(
    ([name, value]) => CAMPAIGN_PARAMETER.test(name) && value,
  );
  if (found.length === 0) {
    return Object.keys(stored).length > 0 ? { ...stored, [`${PREFIX}is_cached`]: true } : {};
  }
  const named = Object.fromEntries(found.map(([name, value]) => [PREFIX + name, value]));
  const campaign = { ...stored, ...named, [`${PREFIX}url`]: page, [`${PREFIX}is_cached`]: false };
  localStorage.setItem(STORAGE_KEY, JSON.stringify(campaign));
  return campaign;
}
