import { fetchQuickly } from './fetch-quickly.ts';
import { TimedCache } from './timed-cache.ts';

const ANSWER_LIMIT_MS = 10_000;
/** A title stands near the beginning: the rest of the page is not read. */
const READ_LIMIT = 65_536;

const titles = new TimedCache(5 * 60_000, 100);

/** The title of a web page, or its address when there is none to be had. */
export async function fetchPageTitle(address: string): Promise<string> {
  if (!address) return '';
  try {
    return await titles.load(address, () => readTitle(address));
  } catch {
    return address;
  }
}

/** Fetches a title that will be shown soon. */
export function prefetchPageTitle(address: string): void {
  void fetchPageTitle(address);
}

async function readTitle(address: string): Promise<string> {
  const { body } = await fetchQuickly(address, ANSWER_LIMIT_MS);
  if (!body) throw new Error('An answer without content');
  let html = '';
  for await (const text of body.pipeThrough(new TextDecoderStream())) {
    html += text;
    if (html.includes('</title>') || html.length > READ_LIMIT) break;
  }
  // Such a document runs no scripts and loads nothing.
  return new DOMParser().parseFromString(html, 'text/html').title || address;
}
