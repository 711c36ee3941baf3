import { ChatStatus } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { StatusNotice } from './StatusNotice.tsx';

/** Why the agent stands still, where the user or the machine paused it. */
export function PausedNotice({ status }: { readonly status?: ChatStatus }) {
  if (status === ChatStatus.StoppedByBrowserTakeover) return <p>{t('browser_task_paused_by_user')}</p>;
  return status === ChatStatus.Paused && <StatusNotice text={t('pause_status_message')} />;
}
