import { useEffect } from 'react';
import { useLocation, useSearchParams } from 'react-router';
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
  useTabIdentity();
  return (
    <div className={styles.chat}>
      {pathname !== '/' && <AddressedChat />}
      {isOpen && <ChatMessageList />}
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

/** The tab bears the title of its task, and the shell finds it by the task's first chat. */
function useTabIdentity(): void {
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const title = useAppSelector(({ history }) => history.chatHistoryMap[chatId ?? 0]?.chat_title);
  const parentId = useAppSelector(({ history }) => history.chatHistoryMap[chatId ?? 0]?.parent_chat_id);
  useEffect(() => {
    if (title) document.title = title;
  }, [title]);
  useEffect(() => {
    const id = parentId || chatId;
    if (!id || id < 0) return;
    tabAPI.setParentChatId(id).catch((error: unknown) => console.error('Error setting parentChatId:', error));
  }, [chatId, parentId]);
}
