import { useLayoutEffect, useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { isCloudBrowserTakenOver } from '#pages/chat/events/browser-takeover.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { showLiveView } from './live-view.ts';
import styles from './LiveViewPlace.module.css';

interface LiveViewPlaceProps {
  /** The place for the time in which the user works in the browser. The others have it while the agent does. */
  readonly isTakenOver?: boolean;
}

/** Where the agent's browser in the cloud is seen. */
export function LiveViewPlace({ isTakenOver = false }: LiveViewPlaceProps) {
  const place = useRef<HTMLDivElement>(null);
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  const podIp = useAppSelector(({ history }) => history.currentPodIp);
  const isShown = useAppSelector(isCloudBrowserTakenOver) === isTakenOver;
  const [unreachable, setUnreachable] = useState<string>();
  const hasFailed = Boolean(podIp) && podIp === unreachable;
  useLayoutEffect(() => {
    if (!place.current || !isShown || !chatId || !podIp) return undefined;
    const leave = showLiveView(place.current, { chatId, podIp, onUnreachable: () => setUnreachable(podIp) });
    if (isTakenOver) place.current.querySelector('iframe')?.focus();
    return leave;
  }, [chatId, podIp, isShown, isTakenOver, hasFailed]);
  if (hasFailed) {
    return (
      <div className={styles.place}>
        <LoadFailure text={t('browser_view_unreachable')} onRetry={() => setUnreachable(undefined)} />
      </div>
    );
  }
  return (
    <div {...(!isTakenOver && { role: 'img', 'aria-label': t('browser_view_tab') })} className={styles.place}>
      <span aria-hidden className={styles.waiting}>
        {t('browser_action_tooltip_start')}
      </span>
      <div ref={place} inert={!isTakenOver} className={styles.screen} />
    </div>
  );
}
