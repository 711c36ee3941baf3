import { get as getPlain } from 'node:http';
import { get as getSecure } from 'node:https';
import { once } from 'node:events';
import type { IncomingMessage } from 'node:http';

const SILENCE_TIMEOUT = 30_000;
const MAX_LENGTH = 10 * 1024 * 1024;

/** Fetches a page with a bare request that follows no redirect. Answers nothing for any status but 200. */
export async function fetchHtml(url: string): Promise<string | undefined> {
  const get = url.startsWith('https:') ? getSecure : getPlain;
  const request = get(url, { timeout: SILENCE_TIMEOUT });
  request.on('timeout', () => request.destroy(new Error('The site does not answer')));
  const [response] = (await once(request, 'response')) as [IncomingMessage];
  if (response.statusCode !== 200) {
    response.destroy();
    console.error(`[WebsiteModule] HTTP error: ${response.statusCode} for ${url}`);
    return undefined;
  }
  const blocks: Buffer[] = [];
  let length = 0;
  for await (const block of response as AsyncIterable<Buffer>) {
    blocks.push(block);
    length += block.length;
    if (length > MAX_LENGTH) throw new Error('The page is too large');
  }
  return Buffer.concat(blocks).toString();
}
