import { createRoot, type Root } from 'react-dom/client';
import { loadTexts } from '#pages/base/translate.ts';
import ExcelViewer from '#pages/content/files/sheets/ExcelViewer.tsx';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { frame, pause } from '../page-time.ts';

const place = document.getElementById('root') as HTMLElement;
let root: Root | undefined;

/** Stands in a cell whose formula has no result yet. */
const PENDING = '…';

/** Shows a sheet and answers how many milliseconds its first cells took, and those that have to be worked out. */
async function open(file_url: string): Promise<number> {
  root?.unmount();
  root = createRoot(place);
  const start = performance.now();
  root.render(
    <ThemeRoot>
      <div style={{ width: 800, height: 600, display: 'flex' }}>
        <ExcelViewer file={{ file_name: 'sheet.xlsx', file_url }} />
      </div>
    </ThemeRoot>,
  );
  const cells = () => [...place.querySelectorAll('[role=cell]:not(:empty)')];
  while (!cells().length || cells().some((cell) => cell.textContent === PENDING)) {
    await frame();
  }
  return performance.now() - start;
}

/** What the reader alone needs for it. */
async function readBare(address: string): Promise<number> {
  const worker = new Worker(new URL('bare-reader.ts', import.meta.url), { type: 'module' });
  const start = performance.now();
  const bytes = await (await fetch(address)).arrayBuffer();
  await new Promise((resolve) => {
    worker.onmessage = resolve;
    worker.postMessage(bytes, [bytes]);
  });
  worker.terminate();
  return performance.now() - start;
}

/** Scrolls down by a screen at a time. */
async function scroll(steps: number): Promise<void> {
  const grid = place.querySelector('[role=table]')?.parentElement;
  for (let step = 0; step < steps; step += 1) {
    const isAtEnd = !grid || grid.scrollTop + grid.clientHeight >= grid.scrollHeight;
    grid?.scrollTo({ top: isAtEnd ? 0 : grid.scrollTop + 400 });
    await frame();
    await pause(20);
  }
}

const bench = { open, readBare, scroll };
export type Bench = typeof bench;

Object.assign(globalThis, {
  desktopPlatform: { platform: 'linux', buildEnv: 'test' },
  desktopAPI: { getSystemLocale: async () => 'en-GB' },
});
await loadTexts();
Object.assign(globalThis, { bench });
