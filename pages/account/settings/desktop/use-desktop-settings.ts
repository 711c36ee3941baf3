import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { useReturnToPage } from '#pages/ui/loading/use-return-to-page.ts';

/** Changes something in the shell. A refusal, thrown or answered, is told to the user. */
export type ChangeSettings = (act: () => Promise<unknown>, failure?: string) => Promise<boolean>;

/** The settings as the shell has them now: read anew after every change, and when the user comes back to the page. */
export function useDesktopSettings() {
  const settings = useLoaded(readSettings, []);
  const { reload } = settings;
  useReturnToPage(reload);

  const change: ChangeSettings = async (act, failure = t('desktop_setting_not_changed')) => {
    const isDone = await succeeds(act);
    if (!isDone) toast.error(failure);
    reload();
    return isDone;
  };
  return { settings, change };
}

async function readSettings() {
  const [config, startsAtLogin] = await Promise.all([desktopAPI.getDesktopConfig(), desktopAPI.getRunOnStartup()]);
  return { config, startsAtLogin };
}

async function succeeds(act: () => Promise<unknown>): Promise<boolean> {
  try {
    const answer = (await act()) as { success?: boolean } | undefined;
    return answer?.success !== false;
  } catch (error) {
    console.error('A setting could not be changed:', error);
    return false;
  }
}
