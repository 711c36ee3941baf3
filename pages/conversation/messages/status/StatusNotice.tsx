import { tIn } from '#pages/base/translate.ts';
import { NoticeIcon } from '#pages/content/steps/chat-status-visuals.tsx';
import styles from './StatusNotice.module.css';

interface StatusNoticeProps {
  readonly text?: string;
  readonly language?: string;
}

/** Says in the thread what happened to the task. */
export function StatusNotice({ text, language }: StatusNoticeProps) {
  return (
    <div className={styles.notice}>
      <NoticeIcon />
      {text ?? tIn(language, 'user_stop_agent_task')}
    </div>
  );
}
