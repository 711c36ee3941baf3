/** Resolves after so many milliseconds, and at once when the network returns. */
export function networkOrTime(delay: number): Promise<void> {
  return new Promise((resolve) => {
    const done = () => {
      removeEventListener('online', done);
      clearTimeout(timer);
      resolve();
    };
    const timer = setTimeout(done, delay);
    addEventListener('online', done);
  });
}
