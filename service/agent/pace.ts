/** How fast the agent writes and works. All of it can be changed while it runs. */
export interface Pace {
  /** Characters that each pushed chunk adds. */
  characters: number;
  /** Milliseconds between two chunks. */
  chunkDelay: number;
  /** Milliseconds that a step in the cloud takes. */
  stepDelay: number;
  /** Milliseconds that the agent waits for a tool on the user's machine, and again after each sign of life. */
  toolLimit: number;
}

export const NATURAL_PACE: Pace = { characters: 14, chunkDelay: 50, stepDelay: 900, toolLimit: 30_000 };

/** Waits, and ends early with the signal's reason when the run is stopped. */
export function pause(milliseconds: number, signal?: AbortSignal): Promise<void> {
  return new Promise((done, stopped) => {
    if (signal?.aborted) return stopped(signal.reason as Error);
    const timer = setTimeout(finish, milliseconds);
    signal?.addEventListener('abort', stop, { once: true });
    function finish() {
      signal?.removeEventListener('abort', stop);
      done();
    }
    function stop() {
      clearTimeout(timer);
      stopped(signal?.reason as Error);
    }
    return undefined;
  });
}

/** Waits for a time that can change meanwhile, also from or to `Infinity`. */
async function pauseFor(length: () => number, signal?: AbortSignal): Promise<void> {
  // Tests set the clock.
  const began = performance.now();
  const left = () => began + length() - performance.now();
  do await pause(Math.max(0, Math.min(left(), 50)), signal);
  while (left() > 0);
}

/** Waits as long as a step in the cloud takes, or a share of it. */
export const pauseForStep = (pace: Pace, signal?: AbortSignal, share = 1): Promise<void> =>
  pauseFor(() => pace.stepDelay * share, signal);

/** Waits between two chunks of a text. */
export const pauseForChunk = (pace: Pace, signal?: AbortSignal): Promise<void> =>
  pauseFor(() => pace.chunkDelay, signal);

interface Worker {
  readonly pace: Pace;
  readonly closing: AbortSignal;
}

/** Does what takes a moment in the cloud, unless the service stops before. */
export function later({ pace, closing }: Worker, work: () => void | Promise<void>): void {
  pauseForStep(pace, closing)
    .then(work)
    .catch((error: unknown) => closing.aborted || console.error('[service]', error));
}
