import {
  DIAGRAM_FRAME_PATH,
  type DiagramAnswer,
  type DiagramRequest,
  type DrawnDiagram,
} from '#contract/frames/diagram-frame.ts';

/** No diagram that somebody wants to read takes so long: the frame has hung. */
const LONGEST_DRAWING_MS = 60_000;

let opened: Promise<HTMLIFrameElement> | undefined;

function openFrame(): Promise<HTMLIFrameElement> {
  const frame = document.createElement('iframe');
  // Without an origin: no storage, no bridge, no way into the page.
  frame.sandbox.value = 'allow-scripts';
  frame.tabIndex = -1;
  frame.ariaHidden = 'true';
  // Out of view, but laid out: in a hidden frame texts have no size.
  frame.style.cssText = 'position: fixed; left: -9999px; width: 1000px; height: 800px; border: 0';
  frame.src = `${DIAGRAM_FRAME_PATH}index.html`;
  return new Promise((resolve) => {
    frame.addEventListener('load', () => resolve(frame), { once: true });
    document.body.append(frame);
  });
}

/** Has a diagram drawn where its text can reach nothing. */
export async function askFrame(request: DiagramRequest): Promise<DrawnDiagram> {
  const frame = await (opened ??= openFrame());
  const { port1, port2 } = new MessageChannel();
  const answer = await new Promise<DiagramAnswer>((resolve) => {
    const timer = setTimeout(() => {
      frame.remove();
      opened = undefined;
      resolve({ error: 'The diagram took too long' });
    }, LONGEST_DRAWING_MS);
    port1.onmessage = ({ data }: MessageEvent<DiagramAnswer>) => {
      clearTimeout(timer);
      resolve(data);
    };
    frame.contentWindow?.postMessage(request, '*', [port2]);
  });
  port1.close();
  if ('error' in answer) throw new Error(answer.error);
  return answer;
}
