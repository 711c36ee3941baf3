import { createRoot } from 'react-dom/client';
import { loadTexts } from '#pages/base/translate.ts';
import { EditingOverlay } from '#pages/slides/frame/editing/EditingOverlay.tsx';
import { startGesture } from '#pages/slides/frame/editing/element-tools.ts';
import { InteractManager } from '#pages/slides/frame/editing/InteractManager.ts';
import { type OpenSlide, openSlide } from '#pages/slides/frame/open-slide.ts';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { frame, painted } from '../page-time.ts';

const DRAG_STEPS = 60;

/** A slide with so many elements, one of which is there to be dragged. */
function makeSlide(elements: number): string {
  const rows = Array.from(
    { length: Math.ceil(elements / 3) },
    (_, index) => `<div class="row"><b>Day ${index}</b> <span style="color: #2f6f62">low &amp; high water</span></div>`,
  );
  const style = 'body { margin: 0; font: 6px/1.1 serif; columns: 12 } .row { padding: 1px } h1 { position: absolute }';
  return `<!doctype html>\n<html><head><style>${style}</style></head>\n<body><h1>Tides</h1>\n${rows.join('\n')}\n</body></html>\n`;
}

const stage = document.createElement('div');
const overlay = document.createElement('div');
document.body.append(stage, overlay);
for (const layer of [stage, overlay]) {
  Object.assign(layer.style, { position: 'fixed', left: '0', top: '0', width: '1280px', height: '720px' });
}
const styled = (shown: HTMLIFrameElement) => {
  Object.assign(shown.style, { position: 'absolute', width: '1280px', height: '720px', border: '0' });
  shown.hidden = false;
};

let slide: OpenSlide;
const editing = new InteractManager(() => false);

async function timed(work: () => unknown): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

async function openEdited(elements: number): Promise<number> {
  const text = makeSlide(elements);
  stage.replaceChildren();
  return timed(async () => {
    slide = await openSlide(text, 'https://decks.example/1.html', stage, () => {});
    styled(slide.frame);
    editing.show(slide);
    await painted();
  });
}

/** The same page in a frame of its own, as any site shows it. */
async function openBare(elements: number): Promise<number> {
  const text = makeSlide(elements);
  stage.replaceChildren();
  return timed(async () => {
    const bare = document.createElement('iframe');
    bare.srcdoc = text;
    styled(bare);
    const loaded = new Promise((resolve) => bare.addEventListener('load', resolve));
    stage.append(bare);
    await loaded;
    await painted();
  });
}

/** Edits a slide here and there, and gives the time that its text takes. */
async function collect(elements: number): Promise<number> {
  await openEdited(elements);
  slide.history.edit(() => {
    for (const row of [...slide.document.querySelectorAll('span')].slice(0, 20)) row.textContent = 'Edited';
    slide.document.querySelector('.row')?.remove();
  });
  return timed(() => {
    if (!slide.write().includes('Edited')) throw new Error('The edits are not in the text');
  });
}

async function drag(): Promise<void> {
  const element = slide.document.querySelector('h1') as HTMLElement;
  if (editing.element !== element) editing.enterEditMode(element);
  const gesture = startGesture(editing);
  for (let step = 1; step <= DRAG_STEPS; step += 1) {
    gesture?.move(step * 4, step * 2);
    await frame();
  }
  gesture?.end();
  if (!element.getAttribute('style')?.includes('translate')) throw new Error('Nothing was dragged');
  editing.execute({ type: 'UNDO' });
}

const bench = { openEdited, openBare, collect, drag };
export type Bench = typeof bench;

Object.assign(globalThis, { desktopPlatform: { platform: 'linux' } });
await loadTexts();
createRoot(overlay).render(
  <ThemeRoot>
    <EditingOverlay editing={editing} />
  </ThemeRoot>,
);
Object.assign(globalThis, { bench });
