import { setTimeout as sleep } from 'node:timers/promises';

// oxlint-disable-next-line typescript/no-explicit-any -- the protocol has hundreds of shapes; each caller knows its own
type Answer = Record<string, any>;
/** Sends a command of the DevTools protocol to the page. */
export type Send = (method: string, params?: object) => Promise<Answer>;

/** How long one call waits for the page in all. Its own pauses don't count. */
const PATIENCE = 10_000;

/** One call of the agent. It ends with an answer, whatever the page does. */
export class PageCall {
  private readonly sendCommand: Send;
  private deadline = performance.now() + PATIENCE;
  private readonly stopped: Promise<never>;
  private fail!: (error: Error) => void;

  constructor(sendCommand: Send) {
    this.sendCommand = sendCommand;
    this.stopped = new Promise((_resolve, reject) => (this.fail = reject));
    this.stopped.catch(() => {}); // it may happen between two steps
  }

  /** Something came between: whatever the call waits for fails with this reason. */
  stop(reason: string) {
    this.fail(new Error(reason));
  }

  send(method: string, params?: object): Promise<Answer> {
    return this.waitFor(this.sendCommand(method, params));
  }

  waitFor<Result>(work: Promise<Result>): Promise<Result> {
    const left = this.deadline - performance.now();
    return this.limit(work, left, 'The page does not answer');
  }

  /** For work that has a time limit of its own. */
  async limit<Result>(work: Promise<Result>, time: number, reason: string): Promise<Result> {
    let timer: NodeJS.Timeout | undefined;
    const isLate = new Promise<never>((_resolve, reject) => {
      timer = setTimeout(() => reject(new Error(reason)), time);
    });
    try {
      return await Promise.race([work, this.stopped, isLate]);
    } finally {
      clearTimeout(timer);
    }
  }

  async pause(time: number): Promise<void> {
    this.deadline += time;
    await Promise.race([sleep(time), this.stopped]);
  }
}
