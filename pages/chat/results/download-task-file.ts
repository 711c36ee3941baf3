import { urlUtils } from '#pages/base/addresses/url-utils.ts';
import { downloadByUrl } from '#pages/core/files/download.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { untilClosed } from '#pages/core/store/dialogs.ts';
import { fetchWaterMarkSetting } from '#pages/core/store/slices/global-slice.ts';
import { seenHints } from '#pages/ui/hints/seen-hints.ts';
import { isServiceFile } from './stored-file-url.ts';

/** Kept among the hints that show once. */
export const WATERMARK_CHOICE = 'downloadWatermark';

/**
 * In the China edition, whoever downloads a file of a task for the first time chooses whether it says that an AI made
 * it. Without a choice there is no download.
 */
export async function mayDownload(): Promise<boolean> {
  if (!isChinaEdition()) return true;
  if (!seenHints()[WATERMARK_CHOICE]) await untilClosed('watermark', {});
  if (!seenHints()[WATERMARK_CHOICE]) return false;
  // It may have been changed in another tab.
  await appStore.dispatch(fetchWaterMarkSetting());
  return true;
}

/** Where a file comes from with the watermark, if the user wants one. */
export function markedAddress(address: string): string {
  const isMarked = isServiceFile(address) && appStore.getState().global.mediaWatermarkEnabled;
  return isMarked ? urlUtils.appendQuery({ need_watermark: true }, address) : address;
}

export async function downloadTaskFile(address: string, name: string): Promise<void> {
  if (await mayDownload()) await downloadByUrl(markedAddress(address), name);
}
