import { randomUUID } from 'node:crypto';
import { basename, dirname, join, relative, sep } from 'node:path';
import type { WebContents } from 'electron';
import type { ServeParams } from '#contract/bridge/served-pages.ts';
import { SERVED_PAGES_PATH } from '#contract/routes.ts';
import { expandTilde, isWithin, resolvePlace } from '#main/modules/file/resolve-place.ts';
import { answerFile, answerText } from './answer-file.ts';

interface Served {
  /** A real path, without links. */
  readonly folder?: string;
  /** What was asked for, as it stands in the address. */
  readonly name: string;
  readonly text?: string;
  /** Whether the other files of the folder answer too. */
  readonly hasOthers: boolean;
}

const served = new Map<string, Served>();
/** What each page has asked for. */
const keysOf = new WeakMap<WebContents, Set<string>>();

/** An address that nobody can guess, for as long as the page that asks is there. */
export async function serve(owner: WebContents, params: ServeParams): Promise<string> {
  const key = randomUUID();
  const entry = await describe(params);
  served.set(key, entry);
  getKeys(owner).add(key);
  return `${SERVED_PAGES_PATH}${key}/${entry.name}`;
}

async function describe({ file_path: path, root, text }: ServeParams): Promise<Served> {
  if (path === undefined) {
    if (text === undefined) throw new Error('Neither a path nor a text was given');
    return { name: '', text, hasOthers: false };
  }
  const place = await resolvePlace(expandTilde(path));
  const folder = root === undefined ? dirname(place) : await resolvePlace(expandTilde(root));
  if (!isWithin(folder, place)) throw new Error(`${path} does not lie in ${root}`);
  const name = relative(folder, place).split(sep).map(encodeURIComponent).join('/');
  return { folder, name, text, hasOthers: root !== undefined };
}

const keyOf = (path: string) => path.slice(SERVED_PAGES_PATH.length).split('/')[0]!;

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

export async function answerServed(path: string, range: string | null): Promise<Response> {
  const key = keyOf(path);
  const entry = served.get(key);
  const name = path.slice(SERVED_PAGES_PATH.length + key.length + 1);
  if (!entry) return missing();
  if (name === entry.name && entry.text !== undefined) return answerText(entry.text);
  const file = await findFile(entry, name);
  return file ? answerFile(file, { range, isPage: entry.hasOthers }) : missing();
}

const missing = () => new Response(null, { status: 404 });

async function findFile({ folder, name, hasOthers }: Served, asked: string): Promise<string | undefined> {
  if (folder === undefined) return undefined;
  const names = asked.split('/').map(decodeURIComponent);
  const isOther = asked !== name;
  // Where secrets lie, such as ".env"; and what would climb out of the folder.
  if (isOther && (!hasOthers || names.some((part) => part.startsWith('.') || basename(part) !== part)))
    return undefined;
  const file = await resolvePlace(join(folder, ...names));
  return isWithin(folder, file) && !(isOther && leadsToHidden(folder, file)) ? file : undefined;
}

/** A link may have another name than what it leads to. */
const leadsToHidden = (folder: string, file: string) =>
  relative(folder, file)
    .split(sep)
    .some((part) => part.startsWith('.'));
