import { useLayoutEffect, useRef, useSyncExternalStore } from 'react';
import { createRoot } from 'react-dom/client';
import { loadTexts } from '#pages/base/translate.ts';
import { MessageMarkdown } from '#pages/content/markdown/MessageMarkdown.tsx';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { pause, stream } from '../page-time.ts';
import longAnswer from '../../service/agent/samples/long-answer.en.md?raw';

const sample = `${longAnswer}\n\n`;

/** What the page shows; the measurement sets it from outside. */
interface Shown {
  readonly id: number;
  /** How much of the answer has arrived. */
  readonly length: number;
  readonly isStreaming: boolean;
}

const answer = sample.repeat(120);
let shown: Shown = { id: 0, length: 0, isStreaming: false };
const listeners = new Set<() => void>();

function show(change: Partial<Shown>) {
  shown = { ...shown, ...change };
  for (const listener of listeners) listener();
}

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** A message in a list that keeps its end in view, as a chat does. */
function Page() {
  const { id, length, isStreaming } = useSyncExternalStore(subscribe, () => shown);
  const list = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (list.current) list.current.scrollTop = list.current.scrollHeight;
  });
  return (
    <div ref={list} style={{ height: '100%', overflow: 'auto' }}>
      <div style={{ width: 720, margin: 'auto' }}>
        <MessageMarkdown key={id} msg_id={id} isStreaming={isStreaming}>
          {answer.slice(0, length)}
        </MessageMarkdown>
      </div>
    </div>
  );
}

/** Waits until nothing more is drawn. */
async function settle() {
  for (let known = -1; known !== document.getElementsByTagName('*').length; await pause(500))
    known = document.getElementsByTagName('*').length;
}

/** Lets a text grow by so many characters with each chunk. */
const grow = (start: number, chunks: number, characters: number) =>
  stream(chunks, (chunk) => show({ length: start + chunk * characters, isStreaming: true }));

const bench = { sampleLength: sample.length, show, grow, pause, settle };
export type Bench = typeof bench;
Object.assign(window, { bench });

await loadTexts();
createRoot(document.getElementById('root') as HTMLElement).render(
  <ThemeRoot>
    <Page />
  </ThemeRoot>,
);
