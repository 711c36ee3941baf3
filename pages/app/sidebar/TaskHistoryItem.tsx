import clsx from 'clsx';
import { memo } from 'react';
import { ChatStatus, ChatType } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import type { ChatRecord } from '#pages/chat/history/history-slice.ts';
import { titleOfTask } from '#pages/chat/tasks/task-title.ts';
import { useRenameTask } from '#pages/chat/tasks/use-rename-task.ts';
import { TaskItemMenu } from './TaskItemMenu.tsx';
import styles from './TaskHistory.module.css';

interface TaskHistoryItemProps {
  readonly chat: ChatRecord;
  readonly isCurrent: boolean;
  /** The Tab key leads to this task, and past all others. */
  readonly isTabStop: boolean;
  /** Something waits for the user there, or unread runs of a scheduled task. */
  readonly needsAttention: boolean;
  readonly isUnread: boolean;
  readonly onSelectChat: (chat: ChatRecord) => void;
}

/** What stands in the row of a task. */
export const TaskHistoryItem = memo(function TaskHistoryItem(props: TaskHistoryItemProps) {
  const { chat, isCurrent, isTabStop, onSelectChat } = props;
  const { title, isEditing, field, start, returnFocus } = useRenameTask(chat.chat_id, titleOfTask(chat));
  if (isEditing) return <input className={styles.field} {...field} />;
  return (
    <>
      <button
        ref={returnFocus}
        type="button"
        className={styles.title}
        tabIndex={isTabStop ? 0 : -1}
        aria-current={isCurrent ? 'page' : undefined}
        title={title}
        onClick={() => onSelectChat(chat)}
        onDoubleClick={start}
      >
        <span dir="auto" className={clsx(styles.text, chat.chat_status === ChatStatus.Generating && styles.running)}>
          {title}
        </span>
        <span className={styles.mark}>
          <TaskMark {...props} />
        </span>
      </button>
      <TaskItemMenu chat={chat} title={title} className={styles.menu} startEditing={start} />
    </>
  );
});

function TaskMark({ chat, isCurrent, needsAttention, isUnread }: TaskHistoryItemProps) {
  if (needsAttention) return <Dot className={styles.attention} name={t('needs_attention')} />;
  if (isUnread && !isCurrent && chat.chat_status === ChatStatus.Finished) {
    return <Dot className={styles.unread} name={t('unread')} />;
  }
  return chat.chat_type === ChatType.Agent ? <span className={styles.tag}>{t('mode_pro_name')}</span> : null;
}

/** The name is for screen readers. */
const Dot = ({ className, name }: { readonly className: string | undefined; readonly name: string }) => (
  <span className={clsx(styles.dot, className)}>{name}</span>
);
