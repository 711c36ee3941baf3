import type { Outcome } from '#contract/bridge/outcome.ts';
import { t } from '#pages/base/translate.ts';
import { toast } from '../toast.ts';

/** Opens a file of this machine in its own program. */
export const openLocalFile = (path: string): void => void tellFailure('open file', desktopAPI.openDir(path));

/** Shows a file of this machine in the file manager. */
export const showInFolder = (path: string): void =>
  void tellFailure('show file in folder', desktopAPI.openFileInFolder(path));

/** The file may have been moved or deleted since somebody named it. */
async function tellFailure(what: string, answer: Promise<Outcome>): Promise<void> {
  const outcome = await answer;
  if (outcome.success) return;
  console.error(`Failed to ${what}:`, outcome.error);
  toast.error(t('file_not_opened'));
}
