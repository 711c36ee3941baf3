declare global {
  var reportTitle: ((text: string) => void) | undefined;
}

/**
 * Tells the runtime of every new title: the protocol does so only with the next event.
 * The function travels to the pages as text, so it stands alone.
 */
export function watchTitle() {
  let last: string | undefined;
  const report = () => {
    if (document.title !== last) globalThis.reportTitle?.((last = document.title));
  };
  const watch = () => {
    report();
    if (document.head)
      new MutationObserver(report).observe(document.head, { subtree: true, childList: true, characterData: true });
  };
  if (document.readyState === 'loading') document.addEventListener('DOMContentLoaded', watch);
  else watch();
}
