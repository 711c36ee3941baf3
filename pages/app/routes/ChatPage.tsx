import { useEffect } from 'react';
import { useLocation, useSearchParams } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { nameOfChat } from '#pages/chat/tasks/task-title.ts';
import { ChatMessageList } from '#pages/conversation/messages/ChatMessageList.tsx';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { DotLoader } from '#pages/ui/loading/DotLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { useOpenChat } from '../chat/use-open-chat.ts';
import styles from './ChatPage.module.css';

/** The open chat above the composer. */
export default function ChatPage() {
  const { pathname } = useLocation();
  const isOpen = useAppSelector(({ history }) => Boolean(history.currentChatId));
  const isLoading = useAppSelector(({ history }) => history.loading.selectChat);
  const hasFailed = useAppSelector(({ history }) => Boolean(history.openingChatId) && history.error.initChatDetail);
  useTaskTitle();
  return (
    <div className={styles.chat}>
      {pathname === '/chat' && <AddressedChat hasFailed={hasFailed} />}
      {isOpen && !hasFailed && <ChatMessageList hasPanel />}
      {(isLoading || !isOpen) && !hasFailed && (
        <div className={styles.scrim}>
          <DotLoader />
        </div>
      )}
    </div>
  );
}

/** A message that was just sent shows its chat before the address names it. */
function AddressedChat({ hasFailed }: { readonly hasFailed: boolean }) {
  const [search] = useSearchParams();
  const open = useOpenChat(search.get('id'));
  return hasFailed && <LoadFailure text={t('chat_detail_error')} onRetry={open} />;
}

/** The tab bears the title of its task. */
function useTaskTitle(): void {
  const title = useAppSelector(({ history }) => {
    const chat = history.chatHistoryMap[history.currentChatId ?? 0];
    // A new session has no title of its own yet.
    return nameOfChat(chat, history) || history.chatHistoryMap[chat?.parent_chat_id ?? 0]?.chat_title;
  });
  useEffect(() => {
    if (title) document.title = title;
  }, [title]);
}
