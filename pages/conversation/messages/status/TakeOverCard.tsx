import { useEffect, useEffectEvent, useState } from 'react';
import { ChatStatus } from '#contract/records/chat.ts';
import { formatDuration } from '#pages/base/formatting/format-time.ts';
import { tIn } from '#pages/base/translate.ts';
import { handleTakeOverBrowser, hasCloudBrowser, isBrowserTakenOver } from '#pages/chat/events/browser-takeover.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import { useChatSurroundings } from '#pages/content/chat-surroundings.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { studioActions, StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import { LottieDotsLoader } from '#pages/ui/loading/LottieDotsLoader.tsx';
import { secondsUntilStatusEnd } from './status-end.ts';
import { StatusCard } from './StatusCard.tsx';
import styles from './TakeOverCard.module.css';

interface TakeOverCardProps {
  readonly chatId: number;
  readonly language: string;
}

/** The agent waits for the user to take its browser over, then for them to give it back. */
export function TakeOverCard({ chatId, language }: TakeOverCardProps) {
  const dispatch = useAppDispatch();
  const { hasPanel } = useChatSurroundings();
  const end = useAppSelector(({ history }) => history.chatHistoryMap[chatId]?.chat_status_end_timestamp);
  const isTakenOver = useAppSelector(isBrowserTakenOver);
  const handOver = (isTakeOver: boolean) => dispatch(handleTakeOverBrowser({ chat_id: chatId, isTakeOver }));
  const secondsLeft = useCountdown(end, () => {
    if (isTakenOver) void handOver(false);
    // Nobody took over in time: the agent goes on by itself.
    else dispatch(historyActions.updateChatStatus({ chat_id: chatId, status: ChatStatus.Generating }));
  });

  const takeOver = async () => {
    await handOver(true);
    const state = appStore.getState();
    // It was refused, or another chat is open by now. A browser in the cloud has a place of its own.
    if (!isBrowserTakenOver(state) || hasCloudBrowser(state)) return;
    dispatch(studioActions.setStudioOpen(true));
    dispatch(studioActions.setStudioSelectedKey(StudioTab.browserView));
  };
  if (!end) return <LottieDotsLoader />;
  const text = tIn(language, isTakenOver ? 'current_take_over_browser' : 'wait_for_your_take_over_to_continue');
  return (
    <div className={styles.bar}>
      <StatusCard
        status={ChatStatus.WaitBrowserTakeover}
        language={language}
        text={secondsLeft > 0 ? `${text} (${formatDuration(secondsLeft)})` : text}
        btnText={isTakenOver ? tIn(language, 'end_take_over') : undefined}
        // The quick-input window has no browser to take over.
        hiddenBtn={!hasPanel}
        onClick={() => void (isTakenOver ? handOver(false) : takeOver())}
      />
    </div>
  );
}

/** Seconds until then. One that ends while it is looked at says so, a moment before the service would do it. */
function useCountdown(end: number | undefined, onEnd: () => void): number {
  const [secondsLeft, setSecondsLeft] = useState(() => secondsUntilStatusEnd(end));
  const tellEnd = useEffectEvent(onEnd);
  useEffect(() => {
    let before = secondsUntilStatusEnd(end);
    setSecondsLeft(before);
    const timer = setInterval(() => {
      const left = secondsUntilStatusEnd(end);
      setSecondsLeft(left);
      if (left <= 1 && before > 1) tellEnd();
      before = left;
    }, 1000);
    return () => clearInterval(timer);
  }, [end]);
  return secondsLeft;
}
