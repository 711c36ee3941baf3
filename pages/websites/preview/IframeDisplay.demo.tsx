import { useState } from 'react';
import { Provider } from 'react-redux';
import { MemoryRouter } from 'react-router';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { editModeActions } from '#pages/core/store/slices/edit-mode-slice.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { DemoState, DemoStates } from '#pages/ui/DemoStates.tsx';
import { IframeDisplay } from './IframeDisplay.tsx';

/** The playground itself, by its other name. */
const SITE = Object.assign(new URL('/site/', location.href), { hostname: 'localhost' }).href;

export default function IframeDisplayDemo() {
  const [store] = useState(() => {
    const made = keepStore(buildStore(pageReducers));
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
