const lost = new Set<HTMLLinkElement>();

// Errors of links don't rise: they are heard on their way down.
document.addEventListener(
  'error',
  ({ target }) => {
    if (target instanceof HTMLLinkElement && target.rel === 'stylesheet') lost.add(target);
  },
  true,
);

/** The build's `import` asks for each style sheet only once: after an outage what it loads would be drawn bare. */
export async function fetchLostStyles(): Promise<void> {
  await Promise.all([...lost].map(fetchAgain));
}

function fetchAgain(link: HTMLLinkElement): Promise<void> {
  const { promise, resolve } = Promise.withResolvers<void>();
  const next = link.cloneNode() as HTMLLinkElement;
  next.addEventListener('load', () => resolve());
  next.addEventListener('error', () => resolve());
  lost.delete(link);
  link.replaceWith(next);
  return promise;
}
