import { useNavigate } from 'react-router';
import type { ChatSearchItem } from '#contract/records/chat-search.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { formatHistoryTime } from '#pages/base/formatting/format-time.ts';
import { t } from '#pages/base/translate.ts';
import { openTaskInNewTab } from '#pages/chat/tasks/open-task.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { DeleteIcon, OpenInNewWindowIcon, RenameIcon, SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { ThemeCheckIcon } from '#pages/icons/theme-icons.tsx';
import { highlightSearchTerm } from '#pages/ui/highlight-search-term.tsx';
import { askToDeleteTask } from '#pages/chat/tasks/ask-to-delete.ts';
import { usePickTask } from '../task-rows/use-pick-task.ts';
import { titleOfTask } from '#pages/chat/tasks/task-title.ts';
import { useRenameTask } from '#pages/chat/tasks/use-rename-task.ts';
import { RowAction } from './RowAction.tsx';
import styles from './FoundTask.module.css';

interface FoundTaskProps {
  readonly task: ChatSearchItem;
  readonly keyword: string;
  /** The Tab key leads to this task, and past all others. */
  readonly isTabStop: boolean;
  readonly close: () => void;
  readonly onDeleted: () => void;
}

export function FoundTask({ task, keyword, isTabStop, close, onDeleted }: FoundTaskProps) {
  const { chat_id } = task;
  // What the page knows of the task is newer than what was found.
  const known = useAppSelector(({ history }) => history.chatHistoryMap[chat_id]);
  const chat = { ...known, chat_id, chat_title: known?.chat_title || task.task_name };
  const { title, isEditing, start, cancel, save, field, returnFocus } = useRenameTask(chat.chat_id, titleOfTask(chat));
  const pickTask = usePickTask();
  const navigate = useNavigate();

  const open = () => {
    close();
    pickTask(chat);
  };
  const openBeside = async () => {
    if (await openTaskInNewTab(chat_id)) close();
  };

  if (isEditing) {
    return (
      <div className={styles.row}>
        <input className={styles.field} {...field} />
        <span className={styles.actions}>
          <RowAction name={t('general_cancel')} icon={<SmallCloseIcon />} onClick={cancel} />
          <RowAction name={t('save_title')} icon={<ThemeCheckIcon />} onClick={() => void save()} />
        </span>
      </div>
    );
  }
  return (
    <div className={styles.row}>
      <button
        ref={returnFocus}
        type="button"
        className={styles.title}
        tabIndex={isTabStop ? 0 : -1}
        title={title}
        onClick={open}
      >
        <span dir="auto" className={styles.text}>
          {highlightSearchTerm(title, keyword)}
        </span>
        <span className={styles.time}>{formatHistoryTime(task.timestamp)}</span>
      </button>
      <span className={styles.actions}>
        <RowAction
          name={t('open_in_new_tab')}
          icon={<OpenInNewWindowIcon size={16} />}
          onClick={() => void openBeside()}
        />
        <RowAction name={t('rename')} icon={<RenameIcon />} onClick={start} />
        <RowAction
          name={t('confirm_delete')}
          icon={<DeleteIcon size={16} />}
          disabled={known?.chat_status === ChatStatus.Generating}
          onClick={() => askToDeleteTask({ task: chat, title, navigate, onDeleted })}
        />
      </span>
    </div>
  );
}
