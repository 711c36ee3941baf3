import { randomUUID } from 'node:crypto';
import type { WebContents } from 'electron';
import { SERVED_PAGES_PATH } from '#contract/routes.ts';
import { provideStorage } from './provide-storage.ts';

const DOCUMENT_TYPE = /^\s*(?:<!--.*?-->\s*)*<!doctype[^>]*>/is;
const STORAGE_SCRIPT = `<script>(${String(provideStorage)})()</script>`;

const texts = new Map<string, string>();
/** The addresses of each page that asked for some. */
const addresses = new WeakMap<WebContents, Set<string>>();

/** An address that nobody can guess, for as long as the page that asks is there. */
export function servePage(owner: WebContents, text: string): string {
  const url = SERVED_PAGES_PATH + randomUUID();
  texts.set(url, text);
  getAddresses(owner).add(url);
  return url;
}

export const stopServingPage = (url: string) => void texts.delete(url);

function getAddresses(owner: WebContents): Set<string> {
  const known = addresses.get(owner);
  if (known) return known;
  const own = new Set<string>();
  addresses.set(owner, own);
  const end = () => {
    own.forEach(stopServingPage);
    own.clear();
  };
  owner.on('did-navigate', end);
  owner.once('destroyed', end);
  return own;
}

/** The sandbox takes the place of our pages' own policy: the text may run scripts, but belongs to no site. */
export function answerServedPage(path: string): Response {
  const text = texts.get(path);
  if (text === undefined) return new Response(null, { status: 404 });
  const [documentType = ''] = DOCUMENT_TYPE.exec(text) ?? [];
  return new Response(documentType + STORAGE_SCRIPT + text.slice(documentType.length), {
    headers: { 'content-type': 'text/html; charset=utf-8', 'content-security-policy': 'sandbox allow-scripts' },
  });
}
