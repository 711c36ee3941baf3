import { useEffect } from 'react';
import { useLocation, useSearchParams } from 'react-router';
import { nameOfChat } from '#pages/chat/tasks/task-title.ts';
import { ChatMessageList } from '#pages/conversation/messages/ChatMessageList.tsx';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { DotLoader } from '#pages/ui/DotLoader.tsx';
import { useOpenChat } from '../chat/use-open-chat.ts';
import styles from './ChatPage.module.css';

/** The open chat above the composer. */
export default function ChatPage() {
  const { pathname } = useLocation();
  const isOpen = useAppSelector(({ history }) => Boolean(history.currentChatId));
  const isLoading = useAppSelector(({ history }) => history.loading.selectChat);
  useTaskTitle();
  return (
    <div className={styles.chat}>
      {pathname === '/chat' && <AddressedChat />}
      {isOpen && <ChatMessageList hasPanel />}
      {(isLoading || !isOpen) && (
        <div className={styles.scrim}>
          <DotLoader />
        </div>
      )}
    </div>
  );
}

/** A message that was just sent shows its chat before the address names it. */
function AddressedChat() {
  const [search] = useSearchParams();
  useOpenChat(search.get('id'));
  return null;
}

/** The tab bears the title of its task. */
function useTaskTitle(): void {
  const title = useAppSelector(({ history }) =>
    nameOfChat(history.chatHistoryMap[history.currentChatId ?? 0], history),
  );
  useEffect(() => {
    if (title) document.title = title;
  }, [title]);
}
