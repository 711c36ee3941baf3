import { randomUUID } from 'node:crypto';
import { stat } from 'node:fs/promises';
import { basename, dirname, join, relative, sep } from 'node:path';
import type { WebContents } from 'electron';
import { servedPageBridge, type ServeParams } from '#contract/bridge/served-pages.ts';
import { VENDOR_HOST } from '#contract/frames/vendor-host.ts';
import { APP_BASE_URL, SERVED_FILES_PATH } from '#contract/routes.ts';
import { expandTilde, isWithin, resolvePlace } from '#main/modules/file/resolve-place.ts';
import { send } from '#main/utils/send.ts';
import { answerFile, answerText } from './answer-file.ts';

/** Each page has a host of its own, on which addresses that begin with "/" lead to the page's files, not to ours. */
const PAGE_DOMAIN = '.app.localhost';

/** Build tools give scripts and styles such addresses in the first page of a site, which is then made for "/". */
const FROM_HOST = /<(?:script|link)\b[^>]*\s(?:src|href)\s*=\s*["']?\/(?!\/)/i;
const isFirstPage = (path: string, text = '') => basename(path) === 'index.html' && FROM_HOST.test(text);

interface Served {
  /** The page of ours that shows it. */
  readonly owner: WebContents;
  /** A real path, without links. */
  readonly folder?: string;
  /** The folder in which the page itself lies. Some build tools write sites into hidden folders. */
  readonly home?: string;
  /** What was asked for, as it stands in the address. */
  readonly name: string;
  readonly text?: string;
  /** It is shown, with the other files of the folder, and not read byte by byte. */
  readonly isPage: boolean;
  /** The folders in which addresses of the host begin: the first that has the file counts. */
  readonly roots: readonly string[];
  /** What the page has loaded, as it was then. */
  readonly loaded: Map<string, string>;
}

const served = new Map<string, Served>();
/** What each page of ours has asked for. */
const keysOf = new WeakMap<WebContents, Set<string>>();

/** An address that nobody can guess, for as long as the page that asks is there. */
export async function serve(owner: WebContents, params: ServeParams): Promise<string> {
  const entry = { owner, ...(await describe(params)) };
  const before = params.url ? keyOf(params.url) : '';
  // At another address it is another page, and the one before is about to be closed.
  const isSame = getKeys(owner).has(before) && served.get(before)?.name === entry.name;
  const key = isSame ? before : randomUUID();
  served.set(key, entry);
  getKeys(owner).add(key);
  return entry.isPage ? `//${key}${PAGE_DOMAIN}/${entry.name}` : `${SERVED_FILES_PATH}${key}/${entry.name}`;
}

async function describe({ file_path, root, text }: ServeParams): Promise<Omit<Served, 'owner'>> {
  const isPage = root !== undefined || text !== undefined;
  const loaded = new Map<string, string>();
  if (file_path === undefined) {
    if (text === undefined) throw new Error('Neither a path nor a text was given');
    return { name: '', text, isPage, roots: [], loaded };
  }
  const place = await resolvePlace(expandTilde(file_path));
  const folder = root === undefined ? dirname(place) : await resolvePlace(expandTilde(root));
  if (!isWithin(folder, place)) throw new Error(`${file_path} does not lie in ${root}`);
  const path = relative(folder, place);
  const home = dirname(place);
  const around = foldersUpTo(folder, home);
  const page = { folder, home, text, isPage, loaded };
  if (isFirstPage(path, text)) return { ...page, name: '', roots: around };
  const name = path.split(sep).map(encodeURIComponent).join('/');
  return { ...page, name, roots: [folder, ...around] };
}

const foldersUpTo = (root: string, place: string): string[] =>
  place === root ? [root] : [place, ...foldersUpTo(root, dirname(place))];

export const isServed = ({ host, pathname }: URL): boolean =>
  host !== VENDOR_HOST && (host.endsWith(PAGE_DOMAIN) || pathname.startsWith(SERVED_FILES_PATH));

function readAddress({ host, pathname }: URL): { readonly key: string; readonly asked: string } {
  if (host.endsWith(PAGE_DOMAIN)) return { key: host.slice(0, -PAGE_DOMAIN.length), asked: pathname.slice(1) };
  const [key = '', ...names] = pathname.slice(SERVED_FILES_PATH.length).split('/');
  return { key, asked: names.join('/') };
}

const keyOf = (url: string) => readAddress(new URL(url, APP_BASE_URL)).key;

export const stopServing = (url: string) => void served.delete(keyOf(url));

function getKeys(owner: WebContents): Set<string> {
  const known = keysOf.get(owner);
  if (known) return known;
  const own = new Set<string>();
  keysOf.set(owner, own);
  const end = () => {
    for (const key of own) served.delete(key);
    own.clear();
  };
  owner.on('did-navigate', end);
  owner.once('destroyed', end);
  return own;
}

export async function answerServed(address: URL, headers: Headers): Promise<Response> {
  const { key, asked } = readAddress(address);
  const entry = served.get(key);
  if (!entry) return missing();
  const { name, text, isPage, loaded } = entry;
  if (asked === name && text !== undefined) return answerText(text);
  const file = await findFile(entry, asked);
  // The first page of a site also draws those that are no files.
  if (!file && entry.folder && name === '' && text !== undefined && !asked.includes('.')) return answerText(text);
  if (isPage) loaded.set(asked, await versionOf(file));
  if (file !== undefined) return answerFile(file, { range: headers.get('range'), isPage });
  // Where somebody follows a link or sends a form, this keeps the page that they see.
  const isVisit = isPage && headers.get('accept')?.startsWith('text/html');
  if (!isVisit) return missing();
  send(entry.owner, servedPageBridge.onStay, { host: address.host, address: address.href });
  return new Response(null, { status: 204 });
}

const missing = () => new Response(null, { status: 404 });

/** Whether a page would load other files now than it did, such as styles that were written after it. */
export async function hasChanged(url: string): Promise<boolean> {
  const entry = served.get(keyOf(url));
  for (const [asked, version] of entry?.loaded ?? [])
    if (entry && (await versionOf(await findFile(entry, asked))) !== version) return true;
  return false;
}

async function versionOf(file: string | undefined): Promise<string> {
  const stats = file === undefined ? undefined : await stat(file).catch(() => undefined);
  return stats ? `${file} ${stats.mtimeMs} ${stats.size}` : 'missing';
}

async function findFile(
  { folder, home = '', name, isPage, roots }: Served,
  asked: string,
): Promise<string | undefined> {
  if (folder === undefined) return undefined;
  const names = asked.split('/').map(decodeURIComponent);
  if (asked === name) return findWithin(folder, join(folder, ...names));
  if (!isPage) return undefined;
  // Where secrets lie, such as ".env"; and what would climb out of the folder.
  if (names.some((part) => part.startsWith('.') || basename(part) !== part)) return undefined;
  if (names.at(-1) === '') names[names.length - 1] = 'index.html';
  for (const root of roots) {
    const file = await findWithin(folder, join(root, ...names));
    if (file !== undefined && !leadsToHidden(isWithin(home, file) ? home : folder, file)) return file;
  }
  return undefined;
}

async function findWithin(folder: string, place: string): Promise<string | undefined> {
  const file = await resolvePlace(place);
  if (!isWithin(folder, file)) return undefined;
  const stats = await stat(file).catch(() => undefined);
  return stats?.isFile() ? file : undefined;
}

/** A link may have another name than what it leads to. */
const leadsToHidden = (folder: string, file: string) =>
  relative(folder, file)
    .split(sep)
    .some((part) => part.startsWith('.'));
