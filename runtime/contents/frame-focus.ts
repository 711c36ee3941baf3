import { once } from 'node:events';
import { setTimeout as sleep } from 'node:timers/promises';
import type { Params, Session } from '../browser/devtools.ts';
import type { FrameTree } from './frame-tree.ts';

/** Only a page that hangs takes longer, however busy the machine is. */
const HANGING_TIME = 10_000;

/** A page that has gone gives none, and neither does one that hangs or shows a dialog. */
export async function answerOf<Answer>(page: Session, asked: Promise<Answer>): Promise<Answer | undefined> {
  const answered = asked.then(
    (answer) => {
      page.isSilent = false;
      return answer;
    },
    () => undefined,
  );
  if (page.isSilent) return undefined;
  const settled = new AbortController();
  const { signal } = settled;
  const waited = sleep(HANGING_TIME, undefined, { signal }).then(() => void (page.isSilent = true));
  try {
    return await Promise.race([answered, waited, once(page, 'dialog', { signal }).then(() => undefined)]);
  } finally {
    settled.abort();
  }
}

/**
 * A view that gets the focus from the host page gives it to its main frame, and the frame that had the caret loses it.
 * Call this before; what it answers puts the caret back.
 */
export async function keepFrameFocus(page: Session, frames: FrameTree): Promise<() => Promise<unknown>> {
  if (frames.frames.length < 2) return () => Promise.resolve();
  const found = await answerOf(page, findFocusedInFrame(page, frames));
  return async () => {
    if (!found) return;
    const functionDeclaration = 'function () { window.focus(); this.focus(); }';
    const restored = found.session.send('Runtime.callFunctionOn', {
      functionDeclaration,
      objectId: found.objectId,
      userGesture: true,
    });
    await answerOf(page, restored);
  };
}

/** The element that has the focus, if it lies in a frame of the page. */
async function findFocusedInFrame(page: Session, frames: FrameTree) {
  let found: { session: Session; objectId: string } | undefined;
  for (let frameId: string | undefined = page.targetId; frameId;) {
    const { session, contextId } = frames.worldOf(frameId);
    const { result } = await session.send('Runtime.evaluate', { expression: `(${String(findActive)})()`, contextId });
    if (frameId !== page.targetId) found = { session, objectId: result.objectId };
    const { node }: Params = await session.send('DOM.describeNode', { objectId: result.objectId });
    frameId = node.frameId;
  }
  return found;
}

/** Runs in the page. */
function findActive() {
  let element = document.activeElement ?? document.documentElement;
  while (element.shadowRoot?.activeElement) element = element.shadowRoot.activeElement;
  return element;
}
