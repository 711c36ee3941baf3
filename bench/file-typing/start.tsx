import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import { loadTexts } from '#pages/base/translate.ts';
import { EditedText, openText } from '#pages/content/files/editing/edited-text.ts';
import type { WorkspaceFile } from '#pages/content/files/editing/workspace-file.ts';
import { WorkspaceFileEditor } from '#pages/content/files/editing/WorkspaceFileEditor.tsx';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { pageReducers } from '#pages/tools/page-reducers.ts';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';

const place = document.getElementById('root') as HTMLElement;
const root = createRoot(place);
const LINE = '10:27:34 the ferry has left the harbour, forty people on board\n';

/** Shows a log of so many bytes, ready to be typed into. */
async function open(size: number): Promise<void> {
  const bytes = new TextEncoder().encode(LINE.repeat(size / LINE.length));
  const file: WorkspaceFile = {
    chatId: 1,
    path: 'ferry.log',
    name: 'ferry.log',
    id: `/bench/${crypto.randomUUID()}`,
    read: async () => bytes,
    readVersion: async () => '1',
    write: async () => ({ isWritten: true }),
  };
  const editing = await openText(file);
  if (!(editing instanceof EditedText)) throw new Error(editing);
  root.render(
    <Provider store={store}>
      <ThemeRoot>
        <div style={{ width: 800, height: 600, display: 'flex' }}>
          <WorkspaceFileEditor key={editing.key} editing={editing} onReopen={() => {}} />
        </div>
      </ThemeRoot>
    </Provider>,
  );
}

Object.assign(globalThis, { desktopPlatform: { platform: 'linux', buildEnv: 'test' } });
await loadTexts();
const store = buildStore(pageReducers);
keepStore(store);
const bench = { open };
export type Bench = typeof bench;
Object.assign(globalThis, { bench });
