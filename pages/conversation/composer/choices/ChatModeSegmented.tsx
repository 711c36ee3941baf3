import { ChatType } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { CHAT_MODE_OPTIONS } from '#pages/icons/chat-mode-options.ts';
import { SegmentedButton } from '#pages/ui/tabs/SegmentedButton.tsx';
import styles from './ChatMode.module.css';

/** Which scenarios of the start screen each kind of task can do. */
const canDo: Readonly<Record<ChatType, (scenario: string | undefined) => boolean>> = {
  [ChatType.Chat]: (scenario) => scenario === 'website',
  [ChatType.AgentLab]: (scenario) => scenario === 'website' || scenario === 'schedule',
  [ChatType.Agent]: (scenario) => scenario !== 'schedule',
};

/** The kinds of tasks side by side, for the wide layout. */
export function ChatModeSegmented() {
  const dispatch = useAppDispatch();
  const chatType = useAppSelector(({ history }) => history.chatType);
  const scenario = useAppSelector(({ global }) => global.selectedChatScene?.tab);
  const options = CHAT_MODE_OPTIONS.map(({ type, icon: Icon, labelKey, descKey }) => ({
    value: type,
    name: t(labelKey),
    icon: <Icon size={18} />,
    disabled: scenario !== undefined && !canDo[type](scenario.type),
    hoverCard: (
      <div className={styles.card}>
        <Icon size={18} />
        <strong>{t(labelKey)}</strong>
        <span className={styles.description}>{t(descKey)}</span>
      </div>
    ),
  }));
  return (
    <SegmentedButton
      label={t('chat_mode')}
      value={chatType}
      options={options}
      onChange={(type) => dispatch(historyActions.setChatType(type))}
    />
  );
}
