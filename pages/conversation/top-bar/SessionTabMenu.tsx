import { useNavigate } from 'react-router';
import { ChatStatus, type FamilySession } from '#contract/records/chat.ts';
import { buildFlags } from '#pages/base/build-flags.ts';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { FamilySessionAction } from '#pages/chat/history/family-sessions.ts';
import { changeSession } from '#pages/chat/tasks/change-session.ts';
import { DeleteIcon, LinkIcon, MoreIcon, RenameIcon } from '#pages/icons/action-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { markHintSeen, seenHints } from '#pages/ui/hints/seen-hints.ts';
import { shareChat } from '../sharing/share-chat.ts';
import styles from './SessionTabList.module.css';

interface SessionTabMenuProps {
  readonly session: FamilySession;
  readonly taskId: number | null;
  readonly tabIndex: number | undefined;
  readonly startEditing: () => void;
}

/** The question, which says where removed sessions can be found, comes once. */
const ASKED = 'removeChatSession';

export function SessionTabMenu({ session, taskId, tabIndex, startEditing }: SessionTabMenuProps) {
  const navigate = useNavigate();
  const { chat_id: sessionId, chat_status: status } = session;

  const remove = () => changeSession({ taskId: taskId ?? 0, sessionId, action: FamilySessionAction.Remove }, navigate);
  const askToRemove = () => {
    if (seenHints()[ASKED]) {
      void remove();
      return;
    }
    markHintSeen(ASKED);
    openDialog('confirm', {
      title: t('remove_this_session'),
      text: t('tip_remove_session'),
      isMild: true,
      act: remove,
    });
  };

  const link: DropdownMenuItem = {
    key: 'link',
    label: t('copy_share_link'),
    icon: <LinkIcon size={16} />,
    onClick: () => shareChat(sessionId),
  };
  const menu: DropdownMenuItem[] = [
    ...(buildFlags.isWebBuild ? [link] : []),
    { key: 'rename', label: t('rename'), icon: <RenameIcon />, onClick: startEditing },
    {
      key: 'delete',
      type: 'warning',
      label: t('confirm_delete'),
      icon: <DeleteIcon size={16} />,
      disabled: status === ChatStatus.Generating || sessionId === taskId,
      onClick: askToRemove,
    },
  ];
  return (
    <div className={styles.menu}>
      <Dropdown menu={menu} placement="bottomLeft" iconSize={16}>
        <button type="button" tabIndex={tabIndex} className={styles.more} aria-label={t('more_actions')}>
          <MoreIcon />
        </button>
      </Dropdown>
    </div>
  );
}
