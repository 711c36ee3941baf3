import type { Debugger } from 'electron';
import { UserGuard } from './user-guard.ts';

/** With these a session hears of a page, or of a frame, and of the frames of other sites in it. */
export const HEAR_OF_FRAMES = [
  ['Page.enable', {}],
  [
    'Target.setAutoAttach',
    { autoAttach: true, waitForDebuggerOnStart: false, flatten: true, filter: [{ type: 'iframe' }] },
  ],
] as const;

/** The guards of frames that belong to other sites: each has a session of its own. */
export class FrameGuards {
  readonly #guards = new Map<string, UserGuard>();
  #isOn = false;

  constructor(devtools: Debugger) {
    devtools.on('message', (_event, method, { sessionId: session }: { sessionId: string }) => {
      if (method === 'Target.detachedFromTarget') this.#guards.delete(session);
      if (method !== 'Target.attachedToTarget') return;
      const send = (command: string, params?: object) => devtools.sendCommand(command, params, session);
      for (const [command, params] of HEAR_OF_FRAMES) send(command, params).catch(() => {}); // it has gone
      const guard = new UserGuard(send);
      this.#guards.set(session, guard);
      void guard.switch(this.#isOn);
    });
    devtools.on('detach', () => this.#guards.clear());
  }

  async switch(isOn = this.#isOn): Promise<void> {
    this.#isOn = isOn;
    await Promise.all([...this.#guards.values()].map((guard) => guard.switch(isOn)));
  }
}
