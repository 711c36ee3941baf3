import { setImmediate as nextTask, setTimeout as sleep } from 'node:timers/promises';
import type { Params, Session } from '../browser/devtools.ts';
import type { KeyReport } from '../pages/browser-keys.ts';
import type { HostWindow } from '../windows/host-window.ts';
import { toInputCommand } from './input-commands.ts';

export type View = {
  readonly page: Promise<Session>;
  readonly hostWindow: HostWindow | undefined;
  readonly element: { readonly id: string };
  /** Until the next call the page gets no other key than this one; null gives it all. */
  readonly allowKey: (key: string | null) => Promise<void>;
};

/** A page that takes longer over a key doesn't hold up the others. */
const BUSY_TIME = 300;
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
 * and takes it with a press, so it goes back at once. Whoever had it hears nothing of that, and misses no key.
 */
export function withoutFocus(view: View, holder: View | undefined, command: Params, send: () => Promise<Params>) {
  return inTurn(async () => {
    const host = view.hostWindow!;
    const other = holder?.hostWindow === host && holder !== view ? holder : undefined;
    const page = await other?.page;
    const isKey = needsFocus(command['method']);
    await Promise.all([
      page?.send('Emulation.setFocusEmulationEnabled', { enabled: true }),
      other?.allowKey(''),
      other && view.allowKey(command['params'].key ?? ''),
    ]);
    await host.call('lendFocus', isKey ? view.element.id : undefined);
    const sent = send(); // the browser passes it on before it hears of the next command
    await host.call('returnFocus');
    if (other && page) {
      const isOver = sent.catch(() => {}).then(() => view.allowKey(null));
      await Promise.race([isOver, sleep(BUSY_TIME)]);
      // What comes meanwhile waits behind them
      for (let key = takeFirstKey(); key; key = takeFirstKey()) {
        await other.allowKey(key.key);
        await page.send('Input.dispatchKeyEvent', toCommand(key));
      }
      await other.allowKey(null);
      await page.send('Emulation.setFocusEmulationEnabled', { enabled: false });
    }
    return { sent };
  });
}

/** What somebody typed while the focus was lent. It goes to the page that had it. */
const astrayKeys: KeyReport[] = [];
export const keepKey = (report: KeyReport) => void astrayKeys.push(report);
/** Those from different pages don't arrive in their order. */
const takeFirstKey = () => astrayKeys.sort((a, b) => a.time - b.time).shift();

function toCommand({ type, key: keyCode, control, alt, shift, meta }: KeyReport): Params {
  const modifiers = Object.entries({ control, alt, shift, meta }).flatMap(([name, isDown]) => (isDown ? [name] : []));
  const { params } = toInputCommand({ type, keyCode, modifiers } as Electron.KeyboardInputEvent);
  const text = keyCode === 'Enter' ? '\r' : keyCode;
  const isText = type === 'keyDown' && text.length === 1 && !control && !alt && !meta;
  return isText ? { ...params, type, text } : params;
}
