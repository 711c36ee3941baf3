import { useEffect, useState } from 'react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { ChatStatus } from '#contract/records/chat.ts';
import { getLanguage } from '#pages/base/language.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { browserActions } from '#pages/tools/browser/browser-slice.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { BrowserOverlay } from './BrowserOverlay.tsx';
import { BrowserToolbar } from './BrowserToolbar.tsx';

const STATES = [
  ['the agent works', ChatStatus.Generating],
  ['the user holds it', ChatStatus.StoppedByBrowserTakeover],
  ['the task is done', ChatStatus.Finished],
] as const;

function openStore(status: ChatStatus) {
  Object.assign(globalThis, { desktopPlatform: { platform: 'linux', locale: getLanguage() } });
  const store = buildStore(pageReducers);
  store.dispatch(historyActions.setCurrentChatId(7));
  store.dispatch(historyActions.updateChatStatus({ chat_id: 7, status }));
  store.dispatch(browserActions.updateViewState({ url: 'https://shop.example/basket', canGoBack: true }));
  return store;
}

/** What our pages draw around and over the agent's browser. */
export default function AgentBrowserDemo() {
  const [states] = useState(() => STATES.map(([name, status]) => ({ name, store: openStore(status) })));
  useEffect(() => {
    globalThis.overlayAPI?.showFeedback({
      params: { position: { x: 0.93, y: 0.5 } },
      description: 'Goes to the checkout',
    });
  }, []);
  return (
    <MemoryRouter>
      <DemoStates>
        {states.map(({ name, store }) => (
          <DemoState key={name} name={name}>
            <Provider store={store}>
              <div style={{ width: 520 }}>
                <BrowserToolbar />
              </div>
            </Provider>
          </DemoState>
        ))}
        <DemoState name="over the page">
          {/* The overlay fills what holds it. */}
          <div style={{ width: 520, height: 320, contain: 'layout' }}>
            <BrowserOverlay />
          </div>
        </DemoState>
      </DemoStates>
    </MemoryRouter>
  );
}
