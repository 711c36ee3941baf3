import { readStoredJson } from '../storage-keys.ts';

const STORAGE_KEY = 'ads_sensor_params';
const PREFIX = 'wv_ads_';
/** Other query values are the user's own business. */
const CAMPAIGN_PARAMETER = /^(utm_\w+|gclid|gbraid|wbraid|fbclid|msclkid|ttclid|twclid|li_fat_id)$/;

type Parameters = Readonly<Record<string, unknown>>;

interface StoredCampaign {
  readonly value?: { readonly params?: Parameters };
}

/** What the address says of the advertisement that led here, or what an earlier one said; kept for later pages. */
export function captureCampaign(address: string): Parameters {
  const stored = (readStoredJson(STORAGE_KEY) as StoredCampaign | undefined)?.value?.params ?? {};
  const [page = '', query = ''] = address.split('?');
  const found = [...new URLSearchParams(query.split('#')[0])].filter(
    ([name, value]) => CAMPAIGN_PARAMETER.test(name) && value,
  );
  if (found.length === 0) {
    return Object.keys(stored).length > 0 ? { ...stored, ...circumstances(page, true) } : {};
  }
  const named = Object.fromEntries(found.map(([name, value]) => [PREFIX + name, value]));
  const params = { ...stored, ...named, ...circumstances(page, false) };
  // All clients of the service keep it in this form; ours never expires.
  const age = { timestamp: Date.now(), expires: null };
  localStorage.setItem(STORAGE_KEY, JSON.stringify({ value: { params, ...age }, ...age }));
  return params;
}

const circumstances = (page: string, isCached: boolean): Parameters => ({
  [`${PREFIX}url`]: page,
  [`${PREFIX}is_cached`]: isCached,
});
