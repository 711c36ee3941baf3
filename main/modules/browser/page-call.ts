import { setTimeout as sleep } from 'node:timers/promises';
import type { Point } from '#contract/bridge/browser.ts';
import type { AgentPage } from '#inject/agent-page/agent-page.ts';
import { PageWorld } from './page-world.ts';

// oxlint-disable-next-line typescript/no-explicit-any -- the protocol has hundreds of shapes; each caller knows its own
export type Answer = Record<string, any>;
/** Sends a command of the DevTools protocol to the page. */
export type Send = (method: string, params?: object) => Promise<Answer>;

/** How long one call waits for the page in all. Its own pauses don't count. */
const PATIENCE = 10_000;

export const SILENT = 'The page does not answer';

/** Where the agent types: a page, or a frame in it, whose own functions run there. */
export type TypingPlace = Pick<PageCall, 'send' | 'run' | 'pause'>;

/** One call of the agent. It ends with an answer, whatever the page does. */
export class PageCall {
  readonly #sendCommand: Send;
  readonly #world: PageWorld;
  /** For frames that have a session of their own. */
  readonly #findWay: (frameId: string) => Send | undefined;
  #deadline = performance.now() + PATIENCE;
  readonly #stopped: Promise<never>;
  #fail!: (error: Error) => void;
  /** Where this call has brought the pointer. */
  pointer?: Point;

  constructor(sendCommand: Send, world: PageWorld, findWay: (frameId: string) => Send | undefined = () => undefined) {
    this.#sendCommand = sendCommand;
    this.#world = world;
    this.#findWay = findWay;
    this.#stopped = new Promise((_resolve, reject) => (this.#fail = reject));
    this.#stopped.catch(() => {}); // it may happen between two steps
  }

  /** Something came between: whatever the call waits for fails with this reason. */
  stop(reason: string) {
    this.#fail(new Error(reason));
  }

  /** A command of the DevTools protocol. */
  readonly send: Send = (method, params) => this.#waitFor(this.#sendCommand(method, params));
  #waitFor(answer: Promise<Answer>) {
    return this.limit(answer, this.#deadline - performance.now(), SILENT);
  }

  /** Runs one of our functions in the page. */
  run<Name extends keyof AgentPage>(name: Name, ...args: Parameters<AgentPage[Name]>) {
    return this.#world.run(this.send, name, args);
  }
  evaluate(expression: string) {
    return this.#world.evaluate(this.send, expression);
  }

  /** A frame of another site is closed to the page's functions. Where one has the focus, they run in the frame itself. */
  findTypingPlace(): Promise<TypingPlace> {
    return this.#enterFocused(this.#sendCommand, this.#world);
  }

  async #enterFocused(sendCommand: Send, world: PageWorld): Promise<TypingPlace> {
    const send: Send = (method, params) => this.#waitFor(sendCommand(method, params));
    const { objectId } = await world.evaluate(send, 'agentPage.findForeignFrame()');
    if (objectId) {
      const { frameId } = (await send('DOM.describeNode', { objectId })).node;
      return this.#enterFocused(this.#findWay(frameId) ?? sendCommand, new PageWorld(frameId));
    }
    if (world === this.#world) return this;
    return { send: this.send, pause: (time) => this.pause(time), run: (name, ...args) => world.run(send, name, args) };
  }

  /** For work that has a time limit of its own. */
  async limit<Result>(work: Promise<Result>, time: number, reason: string): Promise<Result> {
    let timer: NodeJS.Timeout | undefined;
    const isLate = new Promise<never>((_resolve, reject) => {
      timer = setTimeout(() => reject(new Error(reason)), time);
    });
    try {
      return await Promise.race([work, this.#stopped, isLate]);
    } finally {
      clearTimeout(timer);
    }
  }

  /** For calls that ask again and again: the page has just answered. */
  renew() {
    this.#deadline = performance.now() + PATIENCE;
  }

  async pause(time: number): Promise<void> {
    this.#deadline += time;
    await Promise.race([sleep(time), this.#stopped]);
  }
}
