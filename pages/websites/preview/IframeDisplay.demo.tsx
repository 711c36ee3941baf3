import { useState } from 'react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { historyReducer } from '#pages/chat/history/history-slice.ts';
import { streamReducer } from '#pages/chat/streaming/stream-slice.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { browserReducer } from '#pages/tools/browser/browser-slice.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { IframeDisplay } from './IframeDisplay.tsx';

/** The playground itself, by its other name. */
const SITE = Object.assign(new URL('/site/', location.href), { hostname: 'localhost' }).href;

export default function IframeDisplayDemo() {
  const [store] = useState(() => {
    const made = keepStore(buildStore({ history: historyReducer, stream: streamReducer, browser: browserReducer }));
    made.dispatch(editModeActions.setWebEditModeOpen(true));
    return made;
  });
  return (
    <Provider store={store}>
      <MemoryRouter>
        <DemoStates>
          <DemoState name="elements can be picked">
            <div style={{ width: 760, height: 480 }}>
              <IframeDisplay src={SITE} enableHighlight />
            </div>
          </DemoState>
          <DemoState name="scaled">
            <div style={{ width: 640 }}>
              <IframeDisplay src={SITE} />
            </div>
          </DemoState>
        </DemoStates>
      </MemoryRouter>
    </Provider>
  );
}
