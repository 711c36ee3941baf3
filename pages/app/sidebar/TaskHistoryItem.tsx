import clsx from 'clsx';
import { memo, useRef, type KeyboardEvent } from 'react';
import { ChatStatus, ChatType } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import type { ChatRecord } from '#pages/chat/history/history-slice.ts';
import { TaskItemMenu } from './TaskItemMenu.tsx';
import { useRenameTask } from './use-rename-task.ts';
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
  const { title, draft, setDraft, start, cancel, save } = useRenameTask(chat);
  const wasEditedByKey = useRef(false);

  const handleKey = (event: KeyboardEvent) => {
    // The Enter that ends a word of an input method belongs to it.
    if (event.nativeEvent.isComposing) return;
    wasEditedByKey.current = event.key === 'Enter' || event.key === 'Escape';
    // The row that takes the focus must not take the key as well.
    if (wasEditedByKey.current) event.preventDefault();
    if (event.key === 'Enter') void save();
    if (event.key === 'Escape') cancel();
  };
  /** Whoever has left the field by a key goes on from the row. */
  const returnFocus = (row: HTMLButtonElement | null) => {
    if (row && wasEditedByKey.current) row.focus();
    wasEditedByKey.current = false;
  };

  if (draft !== undefined) {
    return (
      <input
        className={styles.field}
        aria-label={t('task_title')}
        value={draft}
        ref={selectOnce}
        onChange={(event) => setDraft(event.target.value)}
        onKeyDown={handleKey}
        onBlur={() => void save()}
      />
    );
  }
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
        <span className={clsx(styles.text, chat.chat_status === ChatStatus.Generating && styles.running)}>{title}</span>
        <span className={styles.mark}>
          <TaskMark {...props} />
        </span>
      </button>
      <TaskItemMenu chat={chat} className={styles.menu} startEditing={start} />
    </>
  );
});

/** Puts the cursor into the field with the whole title selected, once. */
function selectOnce(field: HTMLInputElement | null) {
  if (!field || document.activeElement === field) return;
  field.focus();
  field.select();
}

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
