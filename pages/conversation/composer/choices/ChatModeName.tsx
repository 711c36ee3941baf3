import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { CHAT_MODE_OPTIONS } from '#pages/icons/chat-mode-options.ts';

/** The kind of the open task, or of the next one. */
export function ChatModeName() {
  const chatType = useAppSelector(({ history }) => history.chatType);
  const mode = CHAT_MODE_OPTIONS.find(({ type }) => type === chatType);
  return (
    mode && (
      <>
        <mode.icon size={18} />
        {t(mode.labelKey)}
      </>
    )
  );
}
