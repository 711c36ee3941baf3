/**
 * A page that Electron doesn't throttle in the background never hears that it lies there.
 * The function travels to the pages as text, so it stands alone.
 */
export function seemVisible() {
  Object.defineProperties(Document.prototype, {
    hidden: { get: () => false },
    visibilityState: { get: () => 'visible' },
  });
  addEventListener('visibilitychange', (event) => event.stopImmediatePropagation(), true);
}
