let pressedAt = -Infinity;

globalThis.addEventListener?.(
  'keydown',
  // A key that is held down would put off everything for as long.
  ({ repeat }) => {
    if (!repeat) pressedAt = performance.now();
  },
  true,
);

/** When somebody last pressed a key, by the clock of the page. */
export const lastKeyAt = (): number => pressedAt;
