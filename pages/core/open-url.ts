import { OUTSIDE_SCHEMES } from '#contract/bridge/window.ts';
import { t } from '#pages/base/translate.ts';
import { serviceSettings } from './service-settings.ts';
import { openDialog } from './store/dialogs.ts';
import { toast } from './toast.ts';

/** Whether an address leads to the service's own site or one below it. */
export function isTrustedUrl(address: string): boolean {
  const url = URL.parse(address);
  if (!url || !/^https?:$/.test(url.protocol)) return false;
  const { host } = new URL(serviceSettings().siteOrigin);
  return url.host === host || url.host.endsWith(`.${host}`);
}

/** Opens a link in the system's browser: our own site at once, any other after the user agrees. */
export function openUrl(address: string): void {
  if (isTrustedUrl(address)) void desktopAPI.openExternal(address);
  else askToOpen(address);
}

/** Asks about our own site, too: for links of pages that others wrote. */
export function askToOpen(address: string): void {
  if (OUTSIDE_SCHEMES.includes(URL.parse(address)?.protocol ?? '')) openDialog('externalLink', { url: address });
  else toast.error(t('link_not_supported', address));
}
