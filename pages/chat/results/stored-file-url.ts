import { urlUtils } from '#pages/base/addresses/url-utils.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { getToken } from '#pages/core/sign-in/token-storage.ts';

/** The path of a file from its workspace on; agents also write it as they see it. */
export const workspacePath = (path: string): string => path.replace(/^(?:\/workspace\/|\.\/)/, '');

interface StoredFileOptions {
  /** On the service's site rather than on its storage. */
  readonly isAbsolute?: boolean;
  readonly hasWatermark?: boolean;
}

/**
 * The address of a file in a chat's workspace; nothing for a path that leads out of it. It carries the user's token:
 * it is for this page only, never for the system's browser.
 */
export function storedFileUrl(
  chatId: number,
  path: string,
  { isAbsolute, hasWatermark }: StoredFileOptions = {},
): string {
  const segments = workspacePath(path).split('/');
  if (segments.includes('..')) return '';
  const { siteOrigin, storageOrigin } = serviceSettings();
  const base = `${isAbsolute ? siteOrigin : storageOrigin}/trelvo/api/v1/storage/object/chat/${chatId}`;
  const query = { need_watermark: hasWatermark ? true : undefined, token: getToken() };
  return urlUtils.appendQuery(query, `${base}/${segments.map(encodeURIComponent).join('/')}`);
}

/** Whether an address is one of the service, which may see the user's token. */
export function isServiceFile(address: string): boolean {
  const { siteOrigin, storageOrigin } = serviceSettings();
  return [siteOrigin, storageOrigin].includes(URL.parse(address)?.origin ?? '');
}
