import type { Pace } from './pace.ts';

interface Wait {
  readonly end: (report: unknown) => void;
  timer: NodeJS.Timeout;
}

/** What the agent waits for from the user's machine: results of tool calls and transfers, by their ids. */
export class AwaitedReports {
  readonly #waits = new Map<string, Wait>();
  readonly #pace: Pace;

  constructor(pace: Pace) {
    this.#pace = pace;
  }

  /** The report, or nothing when none came in time or the run was stopped. */
  wait<Report>(id: string, signal: AbortSignal, limit = this.#pace.toolLimit): Promise<Report | undefined> {
    return new Promise((done) => {
      const end = (report: unknown) => {
        clearTimeout(this.#waits.get(id)?.timer);
        this.#waits.delete(id);
        signal.removeEventListener('abort', stop);
        done(report as Report | undefined);
      };
      const stop = () => end(undefined);
      signal.addEventListener('abort', stop, { once: true });
      this.#waits.set(id, { end, timer: setTimeout(stop, limit) });
    });
  }

  /** Takes a report; false when nobody waits for it any more. The first one counts. */
  give(id: string, report: unknown): boolean {
    const wait = this.#waits.get(id);
    wait?.end(report);
    return wait !== undefined;
  }

  /** A person is being asked, and gets twenty times as long as a program. */
  extend(id: string): boolean {
    const wait = this.#waits.get(id);
    if (!wait) return false;
    clearTimeout(wait.timer);
    wait.timer = setTimeout(() => wait.end(undefined), this.#pace.toolLimit * 20);
    return true;
  }
}
