import { randomUUID } from 'node:crypto';
import { stat } from 'node:fs/promises';
import { basename, dirname, join, relative, sep } from 'node:path';
import type { WebContents } from 'electron';
import type { ServeParams } from '#contract/bridge/served-pages.ts';
import { VENDOR_HOST } from '#contract/frames/vendor-host.ts';
import { APP_BASE_URL, SERVED_FILES_PATH } from '#contract/routes.ts';
import { expandTilde, isWithin, resolvePlace } from '#main/modules/file/resolve-place.ts';
import { answerFile, answerText } from './answer-file.ts';

/** Each page has a host of its own, on which addresses that begin with "/" lead to the page's files, not to ours. */
const PAGE_DOMAIN = '.app.localhost';

interface Served {
  /** A real path, without links. */
  readonly folder?: string;
  /** What was asked for, as it stands in the address. */
  readonly name: string;
  readonly text?: string;
  /** It is shown, with the other files of the folder, and not read byte by byte. */
  readonly isPage: boolean;
  /** What the page has loaded, as it was then. */
  readonly loaded: Map<string, string>;
}

const served = new Map<string, Served>();
/** What each page of ours has asked for. */
const keysOf = new WeakMap<WebContents, Set<string>>();

/** An address that nobody can guess, for as long as the page that asks is there. */
export async function serve(owner: WebContents, params: ServeParams): Promise<string> {
  const key = randomUUID();
  const entry = await describe(params);
  served.set(key, entry);
  getKeys(owner).add(key);
  return entry.isPage ? `//${key}${PAGE_DOMAIN}/${entry.name}` : `${SERVED_FILES_PATH}${key}/${entry.name}`;
}

async function describe({ file_path: path, root, text }: ServeParams): Promise<Served> {
  const isPage = root !== undefined || text !== undefined;
  const loaded = new Map<string, string>();
  if (path === undefined) {
    if (text === undefined) throw new Error('Neither a path nor a text was given');
    return { name: '', text, isPage, loaded };
  }
  const place = await resolvePlace(expandTilde(path));
  const folder = root === undefined ? dirname(place) : await resolvePlace(expandTilde(root));
  if (!isWithin(folder, place)) throw new Error(`${path} does not lie in ${root}`);
  const name = relative(folder, place).split(sep).map(encodeURIComponent).join('/');
  return { folder, name, text, isPage, loaded };
}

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

export async function answerServed(address: URL, range: string | null): Promise<Response> {
  const { key, asked } = readAddress(address);
  const entry = served.get(key);
  if (!entry) return missing();
  const { name, text, isPage, loaded } = entry;
  if (asked === name && text !== undefined) return answerText(text);
  const file = await findFile(entry, asked);
  if (isPage) loaded.set(asked, await versionOf(file));
  return file === undefined ? missing() : answerFile(file, { range, isPage });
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

async function findFile({ folder, name, isPage }: Served, asked: string): Promise<string | undefined> {
  if (folder === undefined) return undefined;
  const names = asked.split('/').map(decodeURIComponent);
  if (asked === name) return findWithin(folder, names);
  if (!isPage) return undefined;
  if (names.at(-1) === '') names[names.length - 1] = 'index.html';
  for (const place of rootsOf(name)) {
    const file = await findOther(folder, [...place, ...names]);
    if (file !== undefined) return file;
  }
  return undefined;
}

/** Addresses begin in the folder; those of a site that was built for a host of its own do so where the site lies. */
function rootsOf(name: string): string[][] {
  const folders = name.split('/').slice(0, -1).map(decodeURIComponent);
  return [[], ...folders.map((_, index) => folders.slice(0, folders.length - index))];
}

async function findOther(folder: string, names: readonly string[]): Promise<string | undefined> {
  // Where secrets lie, such as ".env"; and what would climb out of the folder.
  if (names.some((part) => part.startsWith('.') || basename(part) !== part)) return undefined;
  const file = await findWithin(folder, names);
  return file === undefined || leadsToHidden(folder, file) ? undefined : file;
}

async function findWithin(folder: string, names: readonly string[]): Promise<string | undefined> {
  const file = await resolvePlace(join(folder, ...names));
  if (!isWithin(folder, file)) return undefined;
  const stats = await stat(file).catch(() => undefined);
  return stats?.isFile() ? file : undefined;
}

/** A link may have another name than what it leads to. */
const leadsToHidden = (folder: string, file: string) =>
  relative(folder, file)
    .split(sep)
    .some((part) => part.startsWith('.'));
