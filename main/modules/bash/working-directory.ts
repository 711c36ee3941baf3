import { getDesktopConfig } from '#main/modules/store/settings-store.ts';

/** Where a tool works: in the folder of the call, else in the one that the user chose in the settings. */
export function getEffectiveWorkingDirectory(folder?: string): string {
  return folder || getDesktopConfig().workingDirectory;
}
