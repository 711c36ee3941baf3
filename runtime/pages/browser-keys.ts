/** A key as a page saw it: first before its own scripts, then again if none of them took it. */
export type KeyReport = {
  /** Typed into a page that has the focus only for a key of the application's. */
  readonly isAstray: boolean;
  readonly time: number;
  readonly isUnhandled: boolean;
  readonly type: 'keyDown' | 'keyUp';
  readonly key: string;
  readonly code: string;
  readonly isAutoRepeat: boolean;
  readonly control: boolean;
  readonly alt: boolean;
  readonly shift: boolean;
  readonly meta: boolean;
};
declare global {
  var reportKey: ((text: string) => void) | undefined;
  /** The only key that may reach the page; null lets all through. */
  var allowedKey: string | null | undefined;
}

/**
 * Chromium's own shortcuts belong to the application here. Runs in the host page and in every frame of a view.
 * The function travels there as text, so it stands alone.
 */
export function watchKeys() {
  // These close or reload the whole window with all its views
  const dangerous = /^(ctrl\+)?(shift\+)?f5$|^ctrl\+(shift\+)?([nqrtw]|f4)$/;
  // The others go to the page first: editors ignore an event that is already prevented. Editing keys stay as they are
  const others =
    /^(ctrl\+)?(shift\+)?f\d+$|^alt\+arrow(left|right)$|^ctrl\+(?![acvxyz]$|shift\+[vz]$)(shift\+)?(.|tab)$/;

  const nameOf = ({ ctrlKey, altKey, shiftKey, key }: KeyboardEvent) =>
    (ctrlKey ? 'ctrl+' : '') + (altKey ? 'alt+' : '') + (shiftKey ? 'shift+' : '') + key?.toLowerCase();
  const report = (event: KeyboardEvent, isUnhandled: boolean, isAstray = false) => {
    const { key, code, repeat: isAutoRepeat, ctrlKey: control, altKey: alt, shiftKey: shift, metaKey: meta } = event;
    const type = event.type === 'keyup' ? 'keyUp' : 'keyDown';
    const time = performance.timeOrigin + event.timeStamp;
    const record: KeyReport = { isUnhandled, isAstray, time, type, key, code, isAutoRepeat, control, alt, shift, meta };
    globalThis.reportKey?.(JSON.stringify(record));
  };

  const beforePage = (event: KeyboardEvent) => {
    if (!event.isTrusted) return;
    const { allowedKey = null } = globalThis;
    if (allowedKey !== null && allowedKey !== event.key) {
      event.preventDefault();
      event.stopImmediatePropagation();
      report(event, false, true);
      return;
    }
    report(event, false);
    if (event.type !== 'keydown') return;
    if (dangerous.test(nameOf(event))) event.preventDefault();
    // Added anew it is the last one: listeners of the page on the same window have their say before
    window.removeEventListener('keydown', afterPage);
    window.addEventListener('keydown', afterPage);
  };
  const afterPage = (event: KeyboardEvent) => {
    if (!event.isTrusted) return;
    const name = nameOf(event);
    if (!event.defaultPrevented || dangerous.test(name)) report(event, true);
    if (others.test(name)) event.preventDefault();
  };
  window.addEventListener('keydown', beforePage, true);
  window.addEventListener('keyup', beforePage, true);
}
