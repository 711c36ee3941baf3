import { EventEmitter } from 'node:events';
import type { Params, Session } from '../browser/devtools.ts';
import { toAppUrl } from '../server/addresses.ts';

export type FrameRecord = {
  readonly id: string;
  readonly parentId: string | undefined;
  readonly url: string;
  readonly name: string;
};

/**
 * The frames of one page. Those of other sites run in processes of their own, and each of these has its own session.
 * Emits 'navigated' and 'loaded' with a frame's record.
 */
export class FrameTree extends EventEmitter {
  readonly #records = new Map<string, FrameRecord>();
  readonly #sessions = new Map<string, Session>();
  readonly #contexts = new Map<string, number>();
  readonly #origins = new Map<string, string>();

  get frames() {
    return [...this.#records.values()];
  }
  find(id: string) {
    return this.#records.get(id);
  }

  /** Registers the listeners; the caller enables the domains. */
  follow(page: Session, attach: (targetId: string, sessionId: string) => Session) {
    page.on('Page.frameAttached', ({ frameId, parentFrameId }) => {
      this.#sessions.set(frameId, page);
      if (!this.#records.has(frameId)) this.#set({ id: frameId, parentId: parentFrameId, url: '', name: '' });
    });
    page.on('Page.frameNavigated', ({ frame }) => {
      this.#sessions.set(frame.id, page);
      this.#setFrame(frame);
    });
    page.on('Page.frameStoppedLoading', ({ frameId }) => {
      const record = this.#records.get(frameId);
      if (record) this.emit('loaded', record);
    });
    page.on('Page.frameDetached', ({ frameId, reason }) => {
      if (reason !== 'swap') this.#records.delete(frameId); // else it goes on in another process
    });
    page.on('Runtime.executionContextCreated', ({ context }) => {
      const { isDefault, frameId } = context.auxData;
      if (!isDefault) return;
      this.#contexts.set(frameId, context.id);
      this.#origins.set(frameId, toAppUrl(context.origin));
    });
    page.on('Target.attachedToTarget', ({ sessionId, targetInfo }) => {
      if (targetInfo.type === 'iframe') this.#followChild(attach(targetInfo.targetId, sessionId), attach);
    });
  }

  #followChild(child: Session, attach: (targetId: string, sessionId: string) => Session) {
    this.follow(child, attach);
    this.#sessions.set(child.targetId, child);
    const start = async () => {
      await Promise.all([
        child.send('Page.enable'),
        child.send('Runtime.enable'),
        child.send('Target.setAutoAttach', AUTO_ATTACH),
      ]);
      const { frameTree } = await child.send('Page.getFrameTree');
      this.#setFrame(frameTree.frame);
    };
    start().catch(() => {}); // the frame has gone
  }

  #setFrame({ id, parentId = this.#records.get(id)?.parentId, url, urlFragment = '', name = '' }: Params) {
    const record = { id, parentId, url: toAppUrl(url + urlFragment), name };
    this.#set(record);
    this.emit('navigated', record);
  }
  #set(record: FrameRecord) {
    this.#records.set(record.id, record);
  }

  /** A document that was written in place has the origin of the page around it, unless it is in a sandbox. */
  originOf(frameId: string) {
    return this.#origins.get(frameId);
  }

  /** Where the frame's own scripts run. */
  worldOf(frameId: string) {
    const session = this.#sessions.get(frameId);
    if (!session) throw new Error('Render frame was disposed before WebFrameMain could be accessed');
    return { session, contextId: this.#contexts.get(frameId) };
  }

  async run(frameId: string, code: string, userGesture: boolean) {
    const { session, contextId } = this.worldOf(frameId);
    return session.run(code, { userGesture, contextId });
  }
}

export const AUTO_ATTACH = { autoAttach: true, flatten: true, waitForDebuggerOnStart: false };
