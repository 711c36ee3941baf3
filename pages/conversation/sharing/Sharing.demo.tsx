import { useState, type ReactNode } from 'react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { ChatStatus, ChatType } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import { getLanguage } from '#pages/base/language.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { ChatMessageList } from '../messages/ChatMessageList.tsx';
import { ChatTopBar } from '../top-bar/ChatTopBar.tsx';
import ShareLinkDialog from './ShareLinkDialog.tsx';

const CHAT = 7;
const LINK = 'https://orbisk.example/share/8f14e45f-ceea-467f-a0e6-1b2c3d4e5f60?chat_type=1';

interface StageProps {
  readonly isLogin?: boolean;
  readonly chatType?: ChatType;
  readonly children: ReactNode;
}

function Stage({ isLogin = true, chatType, children }: StageProps) {
  const [store] = useState(() => {
    const made = keepStore(buildStore(pageReducers, { user: { isLogin } }));
    if (chatType === undefined) return made;
    const family_chats = ['Tides', 'Ferries'].map((chat_title, index) => ({
      chat_id: CHAT + index,
      chat_title,
      chat_status: ChatStatus.Finished,
      shown: true,
    }));
    const chat = { chat_id: CHAT, parent_chat_id: CHAT, chat_status: ChatStatus.Finished, chat_type: chatType };
    const messages = ['When is high tide?', 'At **noon**, and again after midnight.'].map((msg_content, index) => ({
      msg_id: index + 1,
      timestamp: index + 1,
      msg_type: index ? MessageType.Agent : MessageType.User,
      msg_content,
    }));
    made.dispatch(historyActions.addChatHistoryDetail({ chat, messages, family_chats }));
    made.dispatch(historyActions.setCurrentChat({ ...chat, messages }));
    return made;
  });
  return (
    <Provider store={store}>
      <MemoryRouter>
        <div style={{ width: 720 }}>{children}</div>
      </MemoryRouter>
    </Provider>
  );
}

function LinkDialogOpener() {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Button variant="white" onClick={() => setIsOpen(true)}>
        Open the link
      </Button>
      <ShareLinkDialog isOpen={isOpen} request={{ link: LINK }} close={() => setIsOpen(false)} />
    </>
  );
}

/** All of it shows in the playground's web build only. */
export default function SharingDemo() {
  Object.assign(globalThis, { desktopPlatform: { platform: 'linux', locale: getLanguage() } });
  return (
    <DemoStates>
      <DemoState name="nobody is signed in">
        <Stage isLogin={false}>
          <ChatTopBar pathname="/" />
        </Stage>
      </DemoState>
      <DemoState name="a task">
        <Stage chatType={ChatType.Agent}>
          <ChatTopBar pathname="/chat" />
        </Stage>
      </DemoState>
      <DemoState name="a quick chat">
        <Stage chatType={ChatType.Chat}>
          <ChatTopBar pathname="/chat" />
          <div style={{ display: 'flex', height: 320 }}>
            <ChatMessageList />
          </div>
        </Stage>
      </DemoState>
      <DemoState name="where only the user can copy">
        <LinkDialogOpener />
      </DemoState>
    </DemoStates>
  );
}
