import { ChatIdProvider } from '#pages/content/ChatIdProvider.tsx';
import { TakeOverCard } from '#pages/conversation/messages/status/TakeOverCard.tsx';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { TakeoverOverlay } from '#pages/studio/live-view/TakeoverOverlay.tsx';

/** The user works in the browser that the agent has in the cloud. */
export default function CloudBrowserTakeover() {
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const language = useAppSelector(({ history }) => history.language);
  return (
    <TakeoverOverlay>
      <ChatIdProvider chatId={chatId} hasPanel>
        {chatId && <TakeOverCard chatId={chatId} language={language} />}
      </ChatIdProvider>
    </TakeoverOverlay>
  );
}
