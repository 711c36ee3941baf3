import { t } from '#pages/base/translate.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { getToken } from '#pages/core/sign-in/token-storage.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import styles from './live-view.module.css';

/** The browser of the open chat's agent: one frame, from the first place that shows it until the chat is left. */
let frame: HTMLIFrameElement | undefined;

const UNREACHABLE = 'unreachable';

/**
 * Brings the live view to a place, which hears when the viewer can't be reached: then it can be shown again. The answer
 * takes the view away, as long as it is still there.
 */
export function showLiveView(
  place: HTMLElement,
  { chatId, podIp, onUnreachable }: { chatId: number; podIp: string; onUnreachable: () => void },
): () => void {
  // Moved like this a frame keeps its page. Taken out of the document it would load it anew.
  if (frame) place.moveBefore(frame, null);
  else place.append((frame = openFrame(chatId, podIp)));
  const shown = frame;
  shown.addEventListener(UNREACHABLE, onUnreachable);
  return () => {
    shown.removeEventListener(UNREACHABLE, onUnreachable);
    if (frame?.parentElement === place) document.body.moveBefore(frame, null);
  };
}

function openFrame(chatId: number, podIp: string): HTMLIFrameElement {
  const opened = document.createElement('iframe');
  opened.title = t('browser_view_tab');
  opened.className = styles.frame ?? '';
  opened.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-forms');
  opened.src = addressOf(chatId, podIp);
  opened.addEventListener('load', () => opened.classList.add(styles.loaded ?? ''));

  const close = () => {
    unsubscribe();
    opened.remove();
    frame = undefined;
  };
  const unsubscribe = appStore.subscribe(() => {
    const { history } = appStore.getState();
    if (history.currentChatId !== chatId || history.currentPodIp !== podIp) close();
  });
  // A frame doesn't tell whether it shows its page or the browser's own words about a failure.
  fetch(serviceSettings().browserViewerOrigin, { method: 'HEAD', mode: 'no-cors' }).catch(() => {
    if (frame !== opened) return;
    close();
    opened.dispatchEvent(new Event(UNREACHABLE));
  });
  return opened;
}

function addressOf(chatId: number, podIp: string): string {
  const viewer = new URL('/vnc/', serviceSettings().browserViewerOrigin);
  viewer.search = String(new URLSearchParams({ host: podIp, token: getToken(), chat_id: String(chatId) }));
  return viewer.href;
}
