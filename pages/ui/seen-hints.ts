/** Which one-time hints the user has seen. Kept in the browser's storage, so a hint shows once in all pages. */
export type SeenHints = Readonly<Record<string, boolean>>;

const STORAGE_KEY = 'has_showed_tooltip';

const listeners = new Set<() => void>();
let seen: SeenHints | undefined;

function read(): SeenHints {
  try {
    const stored: unknown = JSON.parse(localStorage.getItem(STORAGE_KEY) ?? '{}');
    return typeof stored === 'object' && stored !== null ? { ...(stored as SeenHints) } : {};
  } catch {
    return {};
  }
}

export function seenHints(): SeenHints {
  seen ??= read();
  return seen;
}

export function markHintSeen(hint: string): void {
  // Another page may have stored hints of its own since this one started.
  seen = { ...seenHints(), ...read(), [hint]: true };
  localStorage.setItem(STORAGE_KEY, JSON.stringify({ ...read(), [hint]: true }));
  for (const listener of listeners) listener();
}

export function subscribeSeenHints(listener: () => void): () => void {
  listeners.add(listener);
  return () => listeners.delete(listener);
}
