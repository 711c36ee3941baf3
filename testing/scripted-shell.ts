import { type Bridge, createBridge, type LocalOperations } from '#contract/bridge/bridge.ts';
import { tabBridge } from '#contract/bridge/tabs.ts';
import type { DesktopPlatform } from '#contract/bridge/desktop-platform.ts';
import type { Event, Handlers } from '#contract/bridge/table.ts';

type Listener = (payload: unknown) => void;
type Answer = (caller: undefined, ...args: unknown[]) => unknown;

export const SCRIPTED_PLATFORM: DesktopPlatform = {
  platform: 'linux',
  arch: 'x64',
  isDesktopShell: true,
  buildEnv: 'test',
  isDev: false,
  locale: 'en',
  edition: 'global',
};

/** The shell as a test writes it: answers for the operations it expects, events when it says so, and a list of calls. */
export class ScriptedShell {
  readonly calls: { channel: string; args: unknown[] }[] = [];
  /** Most pages say whether they hold unsaved work, and need no answer. */
  readonly #answers = new Map<string, Answer>([[tabBridge.reportUnsaved.channel, () => ({ success: true })]]);
  readonly #listeners = new Map<string, Set<Listener>>();
  #otherwise?: Answer;

  /** Answers operations of one domain of the bridge; the compiler knows their arguments and answers. */
  answer<Table extends object>(table: Table, handlers: Partial<Handlers<Table, undefined>>): this {
    for (const [name, handler] of Object.entries(handlers)) {
      const { channel } = (table as Record<string, { channel: string }>)[name] ?? {};
      if (channel) this.#answers.set(channel, handler as Answer);
    }
    return this;
  }

  /** For tests that are not about the shell: what it answers wherever nothing else was said. */
  answerRest(answer: unknown): this {
    this.#otherwise = () => answer;
    return this;
  }

  send<P>(event: Event<P>, payload: P): void {
    for (const listener of this.#listeners.get(event.channel) ?? []) listener(payload);
  }

  readonly invoke = async (channel: string, args: unknown[]): Promise<unknown> => {
    this.calls.push({ channel, args });
    const answer = this.#answers.get(channel) ?? this.#otherwise;
    if (!answer) throw new Error(`The test answers no ${channel}`);
    return answer(undefined, ...args);
  };

  readonly subscribe = (channel: string, listener: Listener): (() => void) => {
    const listeners = this.#listeners.get(channel) ?? new Set();
    this.#listeners.set(channel, listeners.add(listener));
    return () => void listeners.delete(listener);
  };

  /** The global objects of a page, for component tests: `vi.stubGlobal` each, or `Object.assign(globalThis, …)`. */
  globals(platform: Partial<DesktopPlatform> = {}): Bridge & { desktopPlatform: DesktopPlatform } {
    const local: LocalOperations = { getPathForFile: () => ({ success: true, path: '' }) };
    return { ...createBridge(this, local), desktopPlatform: { ...SCRIPTED_PLATFORM, ...platform } };
  }
}
