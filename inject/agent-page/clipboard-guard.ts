declare global {
  var clipboardGuard: { isOn: boolean } | undefined;
}

/**
 * While it is on, nothing that a page copies reaches the user's clipboard. It lies in each document, as the copy is made
 * where the page's script wants it, and travels there as text.
 */
export function guardClipboard(isOn: boolean) {
  const guard = (globalThis.clipboardGuard ??= (() => {
    const keep = (event: ClipboardEvent) => {
      if (!globalThis.clipboardGuard?.isOn) return;
      event.clipboardData?.clearData();
      event.preventDefault();
      event.stopImmediatePropagation();
    };
    addEventListener('copy', keep, true);
    addEventListener('cut', keep, true);
    return { isOn };
  })());
  guard.isOn = isOn;
}
