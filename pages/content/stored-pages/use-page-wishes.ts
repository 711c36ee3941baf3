import { type RefObject, useEffect, useEffectEvent, useRef } from 'react';
import type { StayingPage } from '#contract/bridge/served-pages.ts';
import type { ServedPageMessage } from '#contract/frames/served-page.ts';
import { truncateByWidth } from '#pages/base/formatting/text-width.ts';
import { t } from '#pages/base/translate.ts';
import { askToOpen } from '#pages/core/open-url.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';

/** A page that talks without end leaves room for our own notices. */
const PAUSE_BETWEEN_NOTICES_MS = 10_000;
/** A longer text would cover ours. */
const NOTICE_WIDTH = 300;

/** What a page that the agent wrote would do outside its frame: we do it, if somebody has asked for it there. */
export function usePageWishes(frame: RefObject<HTMLIFrameElement | null>, url: string | undefined): void {
  const saidAt = useRef(-Infinity);

  /** The keys are where the last press was, and a page can't take them. */
  const isPressed = () => navigator.userActivation.isActive && document.activeElement === frame.current;
  const leave = (address: string) => {
    // Another address would take the place of the one that somebody is about to open.
    if (!isPressed() || appStore.getState().dialogs.externalLink) return;
    // Each press leads to one place: the question gives the keys back to the box around the page, not to the page.
    const box = frame.current?.parentElement;
    if (!box?.hasAttribute('tabindex')) box?.setAttribute('tabindex', '-1');
    box?.focus({ preventScroll: true });
    askToOpen(address);
  };
  const tellUnanswered = (address: string) =>
    isPressed() && toast.info(t('page_unanswered', truncateByWidth(address, NOTICE_WIDTH)), 5);
  const say = (text: string, isQuestion: boolean) => {
    if (performance.now() - saidAt.current < PAUSE_BETWEEN_NOTICES_MS) return;
    saidAt.current = performance.now();
    toast.info(t(isQuestion ? 'page_asks' : 'page_says', truncateByWidth(text, NOTICE_WIDTH)), 8);
  };

  const hear = useEffectEvent(({ source, data }: MessageEvent<ServedPageMessage | undefined>) => {
    if (!data || !isWithin(source as Window | null, frame.current?.contentWindow)) return;
    if (data.type === 'served-page:leave') leave(String(data.address));
    else if (data.type === 'served-page:unsent') tellUnanswered(String(data.address));
    else if (data.type === 'served-page:pressed' && isPressed()) void fileToolAPI.notePress();
    else if (data.type === 'served-page:says') say(String(data.text), data.isQuestion);
  });
  useEffect(() => {
    addEventListener('message', hear);
    return () => removeEventListener('message', hear);
  }, []);

  const heedStay = useEffectEvent(({ host, address }: StayingPage) => {
    if (!url || host !== new URL(url, location.href).host) return;
    const wanted = new URL(address);
    if (wanted.host === host) tellUnanswered(wanted.pathname);
    else leave(address);
  });
  useEffect(() => fileToolAPI.onStay(heedStay), []);
}

/** Pages have frames of their own. */
function isWithin(page: Window | null, around: Window | null | undefined): boolean {
  if (!page || !around) return false;
  return page === around || (page.parent !== page && isWithin(page.parent, around));
}
