import { t } from '#pages/base/translate.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { getToken } from '#pages/core/sign-in/token-storage.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import styles from './live-view.module.css';

/** The browser of the open chat's agent: one frame, from the first place that shows it until the chat is left. */
let frame: HTMLIFrameElement | undefined;

/** Brings the live view to a place. The answer takes it away again, as long as it is still there. */
export function showLiveView(place: HTMLElement, chatId: number, podIp: string): () => void {
  // Moved like this a frame keeps its page. Taken out of the document it would load it anew.
  if (frame) place.moveBefore(frame, null);
  else place.append((frame = openFrame(chatId, podIp)));
  return () => {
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

  const unsubscribe = appStore.subscribe(() => {
    const { history } = appStore.getState();
    if (history.currentChatId === chatId && history.currentPodIp === podIp) return;
    unsubscribe();
    opened.remove();
    frame = undefined;
  });
  return opened;
}

function addressOf(chatId: number, podIp: string): string {
  const viewer = new URL('/vnc/', serviceSettings().browserViewerOrigin);
  viewer.search = String(new URLSearchParams({ host: podIp, token: getToken(), chat_id: String(chatId) }));
  return viewer.href;
}
