import { EventEmitter } from 'node:events';
import type { Params } from '../browser/devtools.ts';
import { engine } from '../browser/engine.ts';
import type { Part } from '../part.ts';
import { movesFocus, type View, withoutFocus } from './focus-turns.ts';

type Owner = View & {
  readonly keepToPage: (key: string | undefined, send: () => Promise<Params>) => Promise<Params>;
  readonly adaptCommand: (command: { method: string; params: Params }) => Promise<{ method: string; params: Params }>;
};

/** The application's own DevTools session on a page. */
export class Debugger extends EventEmitter implements Part<Electron.Debugger> {
  readonly #owner: Owner;
  #session: Promise<string> | undefined;

  readonly #findFocused: () => View | undefined;

  constructor(owner: Owner, findFocused: () => View | undefined) {
    super();
    this.#owner = owner;
    this.#findFocused = findFocused;
  }

  attach() {
    if (this.#session) throw new Error('Debugger is already attached to the target');
    this.#session = this.#open();
    this.#session.catch(() => {}); // the first command tells
  }

  async #open() {
    const { targetId } = await this.#owner.page;
    const { devtools } = await engine.browser;
    const { sessionId } = await devtools.send('Target.attachToTarget', { targetId, flatten: true });
    // Frames of other sites have sessions of their own, which this one asks for.
    const sessions = new Set([sessionId]);
    const forward = (event: { sessionId?: string; method: string; params: Params }) => {
      if (sessions.has(event.sessionId)) {
        if (event.method === 'Target.attachedToTarget') sessions.add(event.params['sessionId']);
        this.emit('message', {}, event.method, event.params, event.sessionId === sessionId ? '' : event.sessionId);
      }
      if (event.method !== 'Target.detachedFromTarget' || event.params['sessionId'] !== sessionId) return;
      devtools.off('event', forward);
      this.#session = undefined;
      this.emit('detach', {}, 'target closed');
    };
    devtools.on('event', forward);
    return sessionId as string;
  }

  isAttached() {
    return this.#session !== undefined;
  }

  detach() {
    const session = this.#session;
    this.#session = undefined;
    const end = async () => {
      const { devtools } = await engine.browser;
      await devtools.send('Target.detachFromTarget', { sessionId: await session });
    };
    if (session) end().catch(() => {}); // the page has gone
  }

  async sendCommand(command: string, commandParams: Params = {}, frameSession?: string) {
    const session = await this.#session;
    if (!session) throw new Error('No target available');
    const { devtools } = await engine.browser;
    if (frameSession) return devtools.send(command, commandParams, frameSession);
    if (movesFocus(command, commandParams)) {
      const send = () =>
        this.#owner.keepToPage(commandParams['key'], () => devtools.send(command, commandParams, session));
      const input = { method: command, params: commandParams };
      return (await withoutFocus(this.#owner, this.#findFocused(), input, send)).sent;
    }
    const { method, params } = await this.#owner.adaptCommand({ method: command, params: commandParams });
    return devtools.send(method, params, session);
  }
}
