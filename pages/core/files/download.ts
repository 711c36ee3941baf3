import { baseName } from '#pages/base/files/file-path.ts';
import { t } from '#pages/base/translate.ts';
import { toast } from '../toast.ts';

/** Long enough for the browser to take over. */
const RELEASE_DELAY_MS = 10_000;

export function downloadBlob(blob: Blob, name: string): void {
  const link = document.createElement('a');
  link.href = URL.createObjectURL(blob);
  link.download = name;
  link.click();
  setTimeout(() => URL.revokeObjectURL(link.href), RELEASE_DELAY_MS);
}

/** The file's name in an address; one with a stray "%" stays as it is written. */
function nameInAddress(address: string): string {
  const name = baseName(URL.parse(address, location.href)?.pathname ?? '');
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
}

/** Fetches and saves a file inside the app: its address can carry the user's token and is shown to nobody. */
export async function downloadByUrl(address: string, name?: string): Promise<void> {
  try {
    // An empty address is that of the page itself.
    if (!address) throw new Error('The file has no address');
    const response = await fetch(address);
    if (!response.ok) throw new Error(`Status ${response.status}`);
    downloadBlob(await response.blob(), name || nameInAddress(address));
  } catch (error) {
    console.error('Download failed:', error);
    toast.error(t('download_failed_check_network'));
  }
}
