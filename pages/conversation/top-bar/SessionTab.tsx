import { t } from '#pages/base/translate.ts';
import { useRenameTask } from '#pages/chat/tasks/use-rename-task.ts';
import type { SessionTabProps } from './session-tab-props.ts';
import { SessionTabMenu } from './SessionTabMenu.tsx';
import styles from './SessionTabList.module.css';

interface SessionTabOfTaskProps extends SessionTabProps {
  readonly taskId: number | null;
}

/** One session of a task: a click opens it, a double click renames it. */
export function SessionTab({ session, opener, taskId }: SessionTabOfTaskProps) {
  const named = session.chat_title || t('new_session_default_title');
  const { title, isEditing, field, start, returnFocus } = useRenameTask(session.chat_id, named);

  if (isEditing) return <input className={styles.field} {...field} />;
  return (
    <>
      <button {...opener} ref={returnFocus} type="button" className={styles.title} title={title} onDoubleClick={start}>
        <span className={styles.text}>{title}</span>
      </button>
      <SessionTabMenu session={session} taskId={taskId} tabIndex={opener.tabIndex} startEditing={start} />
    </>
  );
}
