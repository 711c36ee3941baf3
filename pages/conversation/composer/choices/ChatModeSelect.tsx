import { t } from '#pages/base/translate.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { CHAT_MODE_OPTIONS } from '#pages/icons/chat-mode-options.ts';
import styles from './ChatMode.module.css';
import { ChatModeName } from './ChatModeName.tsx';
import { ChoiceDropdown } from './ChoiceDropdown.tsx';

/** The kinds of tasks as a menu, for the narrow layout. */
export function ChatModeSelect() {
  const dispatch = useAppDispatch();
  const chatType = useAppSelector(({ history }) => history.chatType);
  const menu = CHAT_MODE_OPTIONS.map(({ type, icon: Icon, labelKey, descKey }) => ({
    key: labelKey,
    icon: <Icon size={18} />,
    label: (
      <>
        {t(labelKey)}
        <span className={styles.description}>{t(descKey)}</span>
      </>
    ),
    active: type === chatType,
    onClick: () => dispatch(historyActions.setChatType(type)),
  }));
  return (
    <ChoiceDropdown menu={menu}>
      <ChatModeName />
    </ChoiceDropdown>
  );
}
