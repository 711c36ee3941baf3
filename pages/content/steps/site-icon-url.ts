import { serviceSettings } from '#pages/core/service-settings.ts';
import { DEFAULT_SITE_ICON_URL } from '#pages/icons/default-site-icon.ts';

/** The icon of a site. The public service that has it learns which site it is, and never which page. */
export function siteIconUrl(address: string): string {
  const url = URL.parse(address) ?? URL.parse(`https://${address}`);
  if (!url || !/^https?:$/.test(url.protocol)) return DEFAULT_SITE_ICON_URL;
  const { siteIconOrigin } = serviceSettings();
  return `${siteIconOrigin}/s2/favicons?sz=64&domain_url=${encodeURIComponent(url.origin)}`;
}
