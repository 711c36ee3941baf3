import type { ChatWebsite } from '#contract/records/chat.ts';
import { getFileType } from '#pages/base/files/file-kind.ts';
import { baseName } from '#pages/base/files/file-path.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { withoutScheme } from '#pages/base/addresses/website-domain.ts';
import { storedFileUrl } from '#pages/chat/results/stored-file-url.ts';
import { DELIVERABLE_FILE_TYPES } from '#pages/core/deliverables.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import type { ViewerFile } from '../viewer-file.ts';

/** What a web address asks for beside the file is no part of its name. */
const nameOf = (path: string) => baseName(webAddress(path) ? path.replace(/[?#].*$/, '') : path);

/** The file behind a path in the agent's list, which may also be an address of the web. */
export const deliveredFile = (chatId: number, path: string): ViewerFile => ({
  file_name: nameOf(path),
  file_url: webAddress(path) ?? storedFileUrl(chatId, path, { isAbsolute: true }),
});

/** How files are shown together: each kind in its own way, and what no viewer knows not at all. */
export type FilesKind = 'text' | 'image' | 'video' | 'music' | 'mixed' | 'other';

export function kindOfFiles(paths: readonly string[]): FilesKind {
  const [type = FileType.UNKNOWN, ...others] = new Set(paths.map((path) => getFileType(nameOf(path))));
  if (others.length > 0) return 'mixed';
  if (type === FileType.IMAGE) return 'image';
  if (type === FileType.VIDEO) return 'video';
  if (type === FileType.MUSIC) return 'music';
  return DELIVERABLE_FILE_TYPES.includes(type) ? 'text' : 'other';
}

export interface DeliveredSite {
  readonly address: string;
  /** What the service keeps of it; not there yet right after it was made. */
  readonly website?: ChatWebsite;
}

/** The site that the service hosts at an address, if it does: the chat has it, or the host's name says so. */
export function siteAt(path: string, websites: readonly ChatWebsite[]): DeliveredSite | undefined {
  const address = webAddress(path);
  if (!address) return undefined;
  const leadsHere = ({ domain }: { domain: string }) => withoutScheme(domain) === withoutScheme(address);
  const website = websites.find(({ connect_domains: domains = [] }) => domains.some(leadsHere));
  return website || isHosted(new URL(address)) ? { address, website } : undefined;
}

function isHosted({ protocol, hostname }: URL): boolean {
  const { previewHostSuffix, publicHostSuffix } = serviceSettings();
  const hosts = [previewHostSuffix, publicHostSuffix].map((suffix) => suffix.replace(/^\./, '')).filter(Boolean);
  return protocol === 'https:' && hosts.some((host) => hostname.endsWith(`.${host}`));
}
