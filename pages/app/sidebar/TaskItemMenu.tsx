import clsx from 'clsx';
import { useNavigate } from 'react-router';
import { ChatStatus } from '#contract/records/chat.ts';
import { CopyIcon, DeleteIcon, MoreIcon, RenameIcon } from '#pages/icons/action-icons.tsx';
import { t } from '#pages/base/translate.ts';
import { copyText } from '#pages/core/copy-text.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import type { ChatRecord } from '#pages/chat/history/history-slice.ts';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { askToDeleteTask } from '#pages/chat/tasks/ask-to-delete.ts';
import styles from './TaskHistory.module.css';

interface TaskItemMenuProps {
  readonly chat: ChatRecord;
  readonly title: string;
  readonly className: string | undefined;
  readonly startEditing: () => void;
}

export function TaskItemMenu({ chat, title, className, startEditing }: TaskItemMenuProps) {
  const navigate = useNavigate();

  const copyId = () => {
    const { currentChatId, chatHistoryMap } = appStore.getState().history;
    const isSessionOpen = chatHistoryMap[currentChatId ?? 0]?.parent_chat_id === chat.chat_id;
    void copyText({ content: String(isSessionOpen ? currentChatId : chat.chat_id) });
  };
  const menu: DropdownMenuItem[] = [
    { key: 'copy', label: t('desktop_copy_chat_id'), icon: <CopyIcon />, onClick: copyId },
    { key: 'rename', label: t('rename'), icon: <RenameIcon />, onClick: startEditing },
    {
      key: 'delete',
      type: 'warning',
      label: t('confirm_delete'),
      icon: <DeleteIcon size={16} />,
      disabled: chat.chat_status === ChatStatus.Generating,
      onClick: () => askToDeleteTask({ task: chat, title, navigate }),
    },
  ];

  return (
    <div className={clsx(className)}>
      <Dropdown menu={menu} placement="bottomLeft" iconSize={16}>
        <button type="button" tabIndex={-1} className={styles.more} aria-label={t('more_actions')}>
          <MoreIcon />
        </button>
      </Dropdown>
    </div>
  );
}
