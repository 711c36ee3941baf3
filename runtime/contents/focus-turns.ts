import { setImmediate as nextTask, setTimeout as sleep } from 'node:timers/promises';
import type { Params, Session } from '../browser/devtools.ts';
import type { HostWindow } from '../windows/host-window.ts';

export type View = {
  readonly page: Promise<Session>;
  readonly hostWindow: HostWindow | undefined;
  readonly element: { id: string };
};

/** A press that a page doesn't take in this time won't move the focus either. */
const PRESS_TIME = 300;
const NEEDS_FOCUS = /^Input\.(insertText|imeSetComposition|dispatchKeyEvent)$/;

let last: Promise<unknown> = Promise.resolve();

/** Whoever needs the focus waits for its turn: a key that is sent in the next moment would go elsewhere. */
export function inTurn<Result>(act: () => Promise<Result>) {
  const done = last.then(act);
  last = done.catch(() => {}).then(() => nextTask()); // by then the command that needed it is on its way
  return done;
}

export const needsFocus = (method: string) => NEEDS_FOCUS.test(method);
export const movesFocus = (method: string, params: Params) =>
  needsFocus(method) || (method === 'Input.dispatchMouseEvent' && params['type'] === 'mousePressed');

/**
 * Input from the application's own DevTools session leaves the focus where it is. Here a view has to have it for a key,
 * and takes it with a press, so it goes back at once. Whoever had it hears nothing of that.
 */
export function withoutFocus(view: View, holder: View | undefined, method: string, send: () => Promise<Params>) {
  return inTurn(async () => {
    const host = view.hostWindow!;
    const page = holder?.hostWindow === host && holder !== view ? await holder.page : undefined;
    await page?.send('Emulation.setFocusEmulationEnabled', { enabled: true });
    await host.call('lendFocus', needsFocus(method) ? view.element.id : undefined);
    const sent = send();
    if (!needsFocus(method)) await Promise.race([sent.catch(() => {}), sleep(PRESS_TIME)]);
    await host.call('returnFocus');
    await page?.send('Emulation.setFocusEmulationEnabled', { enabled: false });
    return { sent };
  });
}
