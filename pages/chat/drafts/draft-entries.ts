import { getTabDeviceId } from '#pages/core/sign-in/device-ids.ts';
import { readUserRecord } from '#pages/core/sign-in/user-record-store.ts';
import { readStoredJson, storedKeys, unsentKey } from '#pages/core/storage-keys.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { keepPageStorage } from '#pages/core/keep-page-storage.ts';
import type { UploadFileInfo } from '#pages/core/store/slices/upload-slice.ts';

// Drafts lie in the page storage, which all tabs share and which a full disk doesn't stop. Each tab writes entries of its
// own, so that two boxes for one chat don't take each other's text.

export interface DraftEntry {
  readonly text: string;
  readonly files: readonly UploadFileInfo[];
  readonly savedAt: number;
}

/** The entry with the instructions for the chat to come. */
export const INSTRUCTIONS = 'instructions';

const MOST_DRAFTS = 50;
/** In characters. The page storage holds five million, and other things too. */
const MOST_TEXT = 2_000_000;

/** Whose page this is; nobody knows in its first moments after a new sign-in. */
export const draftOwner = (): string => appStore.getState().user.realUserID || readUserRecord()?.realUserID || '';

const draftsKey = () => `${unsentKey(draftOwner())}draft/`;
export const entryKey = (draft: string, tab = getTabDeviceId()): string => `${draftsKey()}${draft}/${tab}`;

/** Another version may have stored it in another form: what is no draft must not stop every start. */
export function entryAt(key: string): DraftEntry | undefined {
  const { text, files, savedAt = 0 } = (readStoredJson(key) ?? {}) as Partial<DraftEntry>;
  return typeof text === 'string' ? { text, files: Array.isArray(files) ? files : [], savedAt } : undefined;
}

/** What this tab has written there. */
export const readEntry = (draft: string): DraftEntry | undefined =>
  draftOwner() ? entryAt(entryKey(draft)) : undefined;

export function writeEntry(draft: string, text: string, files: readonly UploadFileInfo[]): void {
  if (!draftOwner()) return;
  const key = entryKey(draft);
  if (!text && files.length === 0) {
    localStorage.removeItem(key);
    return;
  }
  if (localStorage.getItem(key) === null) makeRoom();
  // The page's own record of a file ends with the page.
  const stored = files.map(({ file: _file, ...info }) => info);
  keepUnsent(key, { text, files: stored, savedAt: Date.now() } satisfies DraftEntry);
}

/** Nobody is kept from writing and sending because the page storage is full. */
export function keepUnsent(key: string, entry: object): void {
  try {
    localStorage.setItem(key, JSON.stringify(entry));
    keepPageStorage();
  } catch (error) {
    console.error('Failed to keep a draft:', error);
  }
}

const savedAt = (key: string) => entryAt(key)?.savedAt ?? 0;
const newestFirst = (keys: readonly string[]) => keys.toSorted((a, b) => savedAt(b) - savedAt(a));

/** Takes the oldest away before another draft joins them. */
function makeRoom(): void {
  let length = 0;
  newestFirst(storedKeys(draftsKey())).forEach((key, index) => {
    length += localStorage.getItem(key)?.length ?? 0;
    if (index >= MOST_DRAFTS - 1 || length > MOST_TEXT) localStorage.removeItem(key);
  });
}

/** Takes over what another tab has left there, or one that is no more; nothing that stands in a box right now. */
export async function takeLeftEntry(draft: string): Promise<(DraftEntry & { readonly tab: string }) | undefined> {
  const left = () => storedKeys(`${draftsKey()}${draft}/`).filter((key) => key !== entryKey(draft));
  if (!draftOwner() || left().length === 0) return undefined;
  const { held = [] } = await navigator.locks.query();
  const [key] = newestFirst(left()).filter((one) => !held.some(({ name }) => name === one));
  if (!key) return undefined;
  const entry = entryAt(key);
  localStorage.removeItem(key);
  return entry && { ...entry, tab: key.slice(key.lastIndexOf('/') + 1) };
}
