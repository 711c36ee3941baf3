import styles from './toast.module.css';

export type ToastKind = 'normal' | 'info' | 'success' | 'error' | 'warning' | 'loading';

const DISC = '<circle cx="10" cy="10" r="9" fill="currentColor"/>';
const SIGN =
  'fill="none" stroke="var(--text_default_inverted_static)" stroke-width="2" stroke-linecap="round" stroke-linejoin="round"';
const PICTURES: Readonly<Record<Exclude<ToastKind, 'normal'>, string>> = {
  info: `${DISC}<path ${SIGN} d="M10 9.5v5M10 5.8v.1"/>`,
  success: `${DISC}<path ${SIGN} d="m6 10.3 2.7 2.7L14 7.5"/>`,
  error: `${DISC}<path ${SIGN} d="m7 7 6 6m0-6-6 6"/>`,
  warning: `${DISC}<path ${SIGN} d="M10 5.5v5m0 3.7v.1"/>`,
  loading:
    '<circle cx="10" cy="10" r="8" fill="none" stroke="currentColor" stroke-width="2.5" stroke-dasharray="36 15" stroke-linecap="round"/>',
};

let place: HTMLElement | undefined;
let endOfToast: ReturnType<typeof setTimeout> | undefined;

/** A new toast takes the place of the one before, so there is never more than one. */
function show(content: string, kind: ToastKind = 'normal', seconds = 3): void {
  if (!content?.trim()) return;
  clearTimeout(endOfToast);

  const view = document.createElement('div');
  const isKnown = Object.hasOwn(PICTURES, kind);
  view.className = isKnown ? `${styles.toast} ${styles[kind]}` : (styles.toast ?? '');
  if (kind !== 'normal' && isKnown) {
    view.innerHTML = `<svg viewBox="0 0 20 20" aria-hidden="true">${PICTURES[kind]}</svg>`;
  }
  const text = document.createElement('span');
  text.textContent = content;
  view.append(text);

  // Several requests can fail for one reason: the notice stays, and is neither drawn nor read out anew.
  const shown = openPlace();
  if (!shown.firstElementChild?.isEqualNode(view)) shown.replaceChildren(view);
  endOfToast = setTimeout(clear, seconds * 1000);
}

/** Readers of the screen hear what changes in here, if it was there before. */
function openPlace(): HTMLElement {
  if (!place) {
    place = document.createElement('div');
    place.className = styles.place ?? '';
    place.role = 'status';
  }
  if (!place.isConnected) document.body.append(place);
  return place;
}

function clear(): void {
  clearTimeout(endOfToast);
  place?.replaceChildren();
}

/** A short notice over the page. */
export const toast = {
  show,
  info: (content: string, seconds?: number) => show(content, 'info', seconds),
  success: (content: string, seconds?: number) => show(content, 'success', seconds),
  error: (content: string, seconds?: number) => show(content, 'error', seconds),
  warning: (content: string, seconds?: number) => show(content, 'warning', seconds),
  /** Clear it, or show the outcome, when the work ends. */
  loading: (content: string, seconds = 60) => show(content, 'loading', seconds),
  clear,
};
