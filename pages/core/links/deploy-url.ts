import { extractUrls } from '#pages/base/addresses/extract-urls.ts';
import { fetchQuickly } from './fetch-quickly.ts';
import { TimedCache } from './timed-cache.ts';

const ANSWER_LIMIT_MS = 15_000;

const deployUrls = new TimedCache(10 * 60_000, 50);

/** The address of a published site, out of the link file of its message; the file's own when it cannot be read. */
export async function fetchDeployUrl(fileAddress: string): Promise<string> {
  if (!fileAddress) return '';
  try {
    return await deployUrls.load(fileAddress, async () => {
      const text = await (await fetchQuickly(fileAddress, ANSWER_LIMIT_MS)).text();
      return extractUrls(text)[0] ?? text;
    });
  } catch {
    return fileAddress;
  }
}
