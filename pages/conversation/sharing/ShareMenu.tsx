import { ChatType } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useWorkspace } from '#pages/core/workspace-roles.ts';
import { LinkIcon, PublishIcon, ShareIcon } from '#pages/icons/action-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { copyChatLink } from './copy-chat-link.ts';
import { publishChat, reasonNotToPublish } from './publish-chat.ts';
import styles from './ShareMenu.module.css';

/** Shows the open chat to others: to those with its link, or to everybody in the gallery. */
export default function ShareMenu() {
  const chatId = useAppSelector(({ history }) => history.currentChatId) ?? 0;
  const chat = useAppSelector(({ history }) => history.chatHistoryMap[chatId]);
  const chatType = useAppSelector(({ history }) => history.chatType);
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  // The expert's own menu stands beside it.
  const isShort = useAppSelector(({ expert }) => expert.chatExpertIds.length > 0);
  const { isTeamUser } = useWorkspace();
  // The service doesn't know a chat yet whose first message is on its way.
  if (!isLogin || !chat || chatId <= 0) return null;

  const copyLink = () => void copyChatLink(chatId);
  const hasMenu = !(chatType === ChatType.Chat && chat.is_remix);
  const button = (
    <button
      type="button"
      className={styles.button}
      aria-label={t('share_btn')}
      onClick={hasMenu ? undefined : copyLink}
    >
      <ShareIcon size={16} />
      {!isShort && t('share_btn')}
    </button>
  );
  if (!hasMenu) return button;

  const refusal = reasonNotToPublish(chat, isTeamUser);
  const publish: DropdownMenuItem = {
    key: 'publish',
    label: <span title={refusal && t(refusal)}>{t('publish_to_gallery')}</span>,
    icon: <PublishIcon />,
    disabled: Boolean(refusal),
    onClick: () => void publishChat(chatId),
  };
  const menu: DropdownMenuItem[] = [
    { key: 'link', label: t('copy_share_link'), icon: <LinkIcon size={16} />, onClick: copyLink },
    ...(chatType === ChatType.AgentLab ? [] : [publish]),
  ];
  return (
    <Dropdown menu={menu} placement="bottomRight" iconSize={16}>
      {button}
    </Dropdown>
  );
}
