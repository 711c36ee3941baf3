import { ChatStatus, ContextStatus } from '#contract/records/chat.ts';
import { tIn } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useNewSession } from '#pages/chat/tasks/new-session.ts';
import { StatusCard } from './StatusCard.tsx';

/** Says that the chat is nearly or quite as long as it may be, and offers a new session of the same task. */
export function ContextLimitCard({ chatId, language }: { readonly chatId: number; readonly language: string }) {
  const context = useAppSelector(({ history }) => history.chatHistoryMap[chatId]?.context_status);
  const parentId = useAppSelector(({ history }) => {
    return history.chatHistoryMap[history.chatHistoryMap[chatId]?.parent_chat_id ?? 0]?.chat_id;
  });
  const { createSession } = useNewSession();
  if (!context) return null;

  const isBlocked = context === ContextStatus.BLOCKED;
  return (
    <StatusCard
      status={isBlocked ? ChatStatus.Error : ChatStatus.WaitInput}
      text={tIn(language, isBlocked ? 'context_limit_block' : 'context_limit_warning')}
      btnText={tIn(language, 'create_new_session')}
      hiddenBtn={!parentId}
      onClick={() => void createSession()}
    />
  );
}
