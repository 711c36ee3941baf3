import { downloadFromOSS } from '#main/modules/oss/object-storage.ts';
import { open } from '#main/utils/user-files.ts';

export type Fetch = (address: string, options: { signal: AbortSignal }) => Promise<Response>;

const DOWNLOAD_TIMEOUT = 120_000;

/** Anything else names an object of the storage. */
export const isWebAddress = (address: string) => /^https?:\/\//.test(address);

async function fetchFromWeb(address: string, path: string, fetch: Fetch) {
  const silence = new AbortController();
  const stop = () => silence.abort(new Error(`No data has arrived for ${DOWNLOAD_TIMEOUT / 1000} seconds`));
  const timer = setTimeout(stop, DOWNLOAD_TIMEOUT);
  try {
    const response = await fetch(address, { signal: silence.signal });
    if (!response.ok) {
      await response.body?.cancel();
      throw new Error(`HTTP error: ${response.status} ${response.statusText}`);
    }
    const file = await open(path, 'w');
    try {
      for await (const block of response.body ?? []) {
        timer.refresh();
        await file.writeFile(block);
      }
    } finally {
      await file.close();
    }
  } finally {
    clearTimeout(timer);
  }
}

/** Writes what lies at a web address, or under a key of the object storage, into a file. */
export async function fetchFile(source: string, path: string, fetch: Fetch) {
  if (isWebAddress(source)) {
    console.log('[FileModule] Detected HTTP URL, using fetch to download');
    return fetchFromWeb(source, path, fetch);
  }
  console.log('[FileModule] Detected OSS path, using OSS module to download');
  if (!(await downloadFromOSS(source, path))) throw new Error('Download failed from OSS');
}
