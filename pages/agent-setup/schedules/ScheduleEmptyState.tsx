import { useNavigate } from 'react-router';
import { ChatType } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { ScheduleIcon } from '#pages/icons/app-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import styles from './ScheduleEmptyState.module.css';

/** Says what scheduled tasks are for, and leads to a first one. */
export function ScheduleEmptyState() {
  const navigate = useNavigate();
  const create = async () => {
    await navigate('/');
    suggestSchedule();
  };
  return (
    <div className={styles.empty}>
      <ScheduleIcon />
      <h2>{t('scheduled_manage_no_task_title')}</h2>
      <p>{t('scheduled_manage_no_task_des')}</p>
      <Button variant="black" className={styles.create} onClick={() => void create()}>
        <AddIcon size={16} />
        {t('scheduled_manage_no_task_create')}
      </Button>
    </div>
  );
}

/** Puts one of the examples for schedules into the composer of the start screen. */
function suggestSchedule(): void {
  const { agentConfig, lang } = appStore.getState().global;
  const tab = agentConfig?.desktop_chat_scene_tabs_config?.[lang]?.find(({ type }) => type === 'schedule');
  const prompts = (tab?.data ?? []).map(({ prompt }) => prompt);
  const prompt = prompts[Math.floor(Math.random() * prompts.length)];
  if (!tab || !prompt) return;
  appStore.dispatch(globalActions.setSelectedChatScene({ tab, prompt }));
  appStore.dispatch(historyActions.setChatType(ChatType.AgentLab));
}
