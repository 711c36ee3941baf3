import { setImmediate as nextTask } from 'node:timers/promises';
import type { Params, Session } from '../browser/devtools.ts';
import type { KeyReport } from '../pages/browser-keys.ts';
import type { HostWindow } from '../windows/host-window.ts';
import { answerOf } from './frame-focus.ts';
import { toInputCommand } from './input-commands.ts';

export type View = {
  readonly page: Promise<Session>;
  readonly hostWindow: HostWindow | undefined;
  readonly element: { readonly id: string };
  /** Until the next call the page gets no other key than this one; null gives it all. */
  readonly allowKey: (key: string | null) => Promise<void>;
  /** Called before the view gets the focus; what it answers gives that on to the frame that had it. */
  readonly keepFrameFocus: () => Promise<() => Promise<unknown>>;
};

const NEEDS_FOCUS = /^Input\.(insertText|imeSetComposition|dispatchKeyEvent)$/;

let last: Promise<unknown> = Promise.resolve();

/** A page that needs the focus waits for its turn: a key that is sent in the next moment would go elsewhere. */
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
 * and takes it with a press, so it goes back at once. The page that had it hears nothing of that, and misses no key.
 */
export function withoutFocus(view: View, holder: View | undefined, command: Params, send: () => Promise<Params>) {
  // A view that gets the focus anew gives it to its main frame: the one that was just pressed would lose it.
  if (holder === view) return inTurn(async () => ({ sent: send() }));
  const host = view.hostWindow!;
  const other = holder?.hostWindow === host && holder !== view ? holder : undefined;
  return inTurn(async () => {
    if (other) await holdKeys(other, view, command['params'].key ?? '');
    const takesFocus = needsFocus(command['method']);
    const [passOn, passBack] = await Promise.all([
      takesFocus ? view.keepFrameFocus() : undefined,
      other?.keepFrameFocus(),
    ]);
    try {
      await host.call('lendFocus', takesFocus ? view.element.id : undefined);
      await passOn?.();
      const sent = send(); // the browser passes it on before it hears of the next command
      await host.call('returnFocus');
      await passBack?.();
      if (other) await answerOf(await view.page, sent);
      return { sent };
    } finally {
      if (other) await returnKeys(other, view);
    }
  });
}

async function holdKeys(holder: View, view: View, key: string) {
  const page = await holder.page;
  const seemFocused = page.send('Emulation.setFocusEmulationEnabled', { enabled: true });
  await Promise.all([seemFocused, holder.allowKey(''), view.allowKey(key)]);
}

async function returnKeys(holder: View, view: View) {
  const page = await holder.page;
  await view.allowKey(null);
  await deliverKeys(holder);
  await holder.allowKey(null);
  await page.send('Emulation.setFocusEmulationEnabled', { enabled: false });
}

/** What is typed meanwhile waits behind what was typed before. */
async function deliverKeys(holder: View) {
  const page = await holder.page;
  for (let key = takeFirstKey(); key; key = takeFirstKey()) {
    await holder.allowKey(key.key);
    await page.send('Input.dispatchKeyEvent', toCommand(key));
    if (!astrayKeys.length) await holder.allowKey(null);
  }
}

/** What somebody typed while the focus was lent. It goes to the page that had it. */
const astrayKeys: KeyReport[] = [];
export function keepKey(report: KeyReport, holder: View | undefined) {
  astrayKeys.push(report);
  if (holder) inTurn(() => deliverKeys(holder)).catch(() => {}); // it has gone
}
/** Those from different pages don't arrive in their order. */
const takeFirstKey = () => astrayKeys.sort((a, b) => a.time - b.time).shift();

function toCommand({ type, key: keyCode, control, alt, shift, meta }: KeyReport): Params {
  const modifiers = Object.entries({ control, alt, shift, meta }).flatMap(([name, isDown]) => (isDown ? [name] : []));
  const { params } = toInputCommand({ type, keyCode, modifiers } as Electron.KeyboardInputEvent);
  const text = keyCode === 'Enter' ? '\r' : keyCode;
  const isText = type === 'keyDown' && text.length === 1 && !control && !alt && !meta;
  return isText ? { ...params, type, text } : params;
}
