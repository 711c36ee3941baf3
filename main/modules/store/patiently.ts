const MAX_ATTEMPTS = 6;
const PAUSE = 50;
/** How systems say that another program holds a file. */
const HELD = ['EBUSY', 'EPERM', 'EACCES'];

/** Does something with a file that a virus scanner or a backup may hold for a moment. */
export function patiently<Result>(work: () => Result): Result {
  for (let attempt = 1; ; attempt++) {
    try {
      return work();
    } catch (error) {
      if (attempt === MAX_ATTEMPTS || !HELD.includes((error as NodeJS.ErrnoException).code ?? '')) throw error;
      Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, PAUSE * attempt);
    }
  }
}
