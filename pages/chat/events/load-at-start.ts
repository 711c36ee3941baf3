/** How often the push channel has opened. */
let openings = 0;
const missing = new Set<() => void>();

/**
 * Loads what a page needs from its start on. A page can start while the service is away: what fails is loaded again when
 * the push channel opens, until it is there or the returned function is called. `load` rejects when it fails.
 */
export function loadAtStart(load: () => Promise<unknown>): () => void {
  let isWanted = true;
  const attempt = async (): Promise<void> => {
    missing.delete(again);
    const before = openings;
    try {
      await load();
    } catch {
      if (!isWanted) return;
      // An old request can fail long after the service has come back.
      if (openings > before) again();
      else missing.add(again);
    }
  };
  const again = () => void attempt();
  again();
  return () => {
    isWanted = false;
    missing.delete(again);
  };
}

export function loadMissing(): void {
  openings += 1;
  for (const again of missing) again();
}
