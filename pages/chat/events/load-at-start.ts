/** How often the push channel has opened. */
let openings = 0;
const missing = new Set<() => void>();

const LONGEST_PAUSE = 60_000;

/**
 * Loads what a page needs from its start on. A page can start while the service is away: what fails is loaded again when
 * the push channel opens, until it is there or the returned function is called. `load` rejects when it fails.
 *
 * With a pause it is also tried again after so many milliseconds, and then ever later: for what people miss on the screen
 * when the channel was open all the time, and of whose failures they are not told.
 */
export function loadAtStart(load: () => Promise<unknown>, pause?: number): () => void {
  let isWanted = true;
  let timer: ReturnType<typeof setTimeout> | undefined;
  let nextPause = pause;
  const attempt = async (): Promise<void> => {
    forget();
    const before = openings;
    try {
      await load();
    } catch {
      if (!isWanted) return;
      // An old request can fail long after the service has come back.
      if (openings > before) again();
      else wait();
    }
  };
  const wait = () => {
    missing.add(again);
    if (nextPause === undefined) return;
    timer = setTimeout(again, nextPause);
    nextPause = Math.min(nextPause * 2, LONGEST_PAUSE);
  };
  const forget = () => {
    missing.delete(again);
    clearTimeout(timer);
  };
  const again = () => void attempt();
  again();
  return () => {
    isWanted = false;
    forget();
  };
}

export function loadMissing(): void {
  openings += 1;
  for (const again of missing) again();
}
