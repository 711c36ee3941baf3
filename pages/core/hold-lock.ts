/** Lets the other pages know, under this name, that something is going on here; until the returned function is called. */
export function holdLock(name: string, onHeld?: () => void, options: LockOptions = {}): () => void {
  const { promise, resolve } = Promise.withResolvers<void>();
  let isOver = false;
  void navigator.locks.request(name, options, (lock) => {
    if (isOver || !lock) return undefined;
    onHeld?.();
    return promise;
  });
  return () => {
    isOver = true;
    resolve();
  };
}
