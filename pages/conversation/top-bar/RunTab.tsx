import dayjs from 'dayjs';
import { t } from '#pages/base/translate.ts';
import type { SessionTabProps } from './session-tab-props.ts';
import styles from './SessionTabList.module.css';

interface RunTabProps extends SessionTabProps {
  readonly taskTitle: string | undefined;
}

/** One run of a scheduled task: it has the task's name, and its own beside it. */
export function RunTab({ session, opener, taskTitle }: RunTabProps) {
  const { chat_title: title, create_timestamp: time } = session;
  const run = title || (time && dayjs(time).format('YYYY-MM-DD HH:mm'));
  return (
    <button {...opener} type="button" className={styles.title}>
      <span className={styles.text}>{taskTitle || t('new_session_default_title')}</span>
      {run && <span className={styles.run}>{run}</span>}
    </button>
  );
}
