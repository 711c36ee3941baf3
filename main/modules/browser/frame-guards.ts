import type { Debugger } from 'electron';
import type { Answer, Send } from './page-call.ts';
import { UserGuard } from './user-guard.ts';

/** With these a session hears of a page, or of a frame, and of the frames of other sites in it. */
export const HEAR_OF_FRAMES = [
  ['Page.enable', {}],
  [
    'Target.setAutoAttach',
    { autoAttach: true, waitForDebuggerOnStart: false, flatten: true, filter: [{ type: 'iframe' }] },
  ],
] as const;

interface ForeignFrame {
  readonly id: string;
  readonly send: Send;
  readonly guard: UserGuard;
}

/** The guards of frames that belong to other sites: each has a session of its own. */
export class FrameGuards {
  readonly #frames = new Map<string, ForeignFrame>();
  #isOn = false;

  constructor(devtools: Debugger) {
    devtools.on('message', (_event, method, { sessionId: session, targetInfo }: Answer) => {
      if (method === 'Target.detachedFromTarget') this.#frames.delete(session);
      if (method !== 'Target.attachedToTarget') return;
      const send: Send = async (command, params) => devtools.sendCommand(command, params, session);
      for (const [command, params] of HEAR_OF_FRAMES) send(command, params).catch(() => {}); // it has gone
      const guard = new UserGuard(send);
      this.#frames.set(session, { id: targetInfo.targetId, send, guard });
      void guard.switch(this.#isOn);
    });
    devtools.on('message', (_event, method, _params, session) => {
      if (method === 'Page.frameNavigated') void this.#frames.get(session)?.guard.hear();
    });
    devtools.on('detach', () => this.#frames.clear());
  }

  /** The way into a frame. One that has gone to another site since has a new one. */
  findWay(frameId: string): Send | undefined {
    return [...this.#frames.values()].findLast(({ id }) => id === frameId)?.send;
  }

  async switch(isOn = this.#isOn): Promise<void> {
    this.#isOn = isOn;
    await Promise.all([...this.#frames.values()].map(({ guard }) => guard.switch(isOn)));
  }
}
