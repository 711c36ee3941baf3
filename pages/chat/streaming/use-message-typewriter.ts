import { useEffect, useEffectEvent, useState } from 'react';
import { useStore } from 'react-redux';
import { beforeNextDrawing } from '#pages/core/covered-page.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { completeStreamMessageWithDelay } from './stream-operations.ts';
import { selectStreamMessage, selectTypewriterStatus, streamActions } from './stream-slice.ts';
import { afterWholeSign, TypingPace } from './typing-pace.ts';

/** Between two looks for more text. */
const WAIT_MS = 50;

interface TypewriterOptions {
  readonly chat_id: number;
  readonly msg_id: number;
  readonly enabled?: boolean;
  readonly onContentUpdate?: () => void;
  readonly onContentFinished?: () => void;
  readonly onAllFinished?: () => void;
}

/** Types one streamed message: what is due is shown once in each frame. */
export function useMessageTypewriter(options: TypewriterOptions) {
  const { chat_id, msg_id, enabled = true } = options;
  const dispatch = useAppDispatch();
  const store = useStore<AppState>();
  const entry = useAppSelector(selectStreamMessage(chat_id, msg_id));
  const status = useAppSelector(selectTypewriterStatus(chat_id, msg_id));
  const [isContentFinished, setIsContentFinished] = useState(false);
  const [isAllFinished, setIsAllFinished] = useState(false);

  const text = entry?.text ?? '';
  const hasToolCard = entry?.hasToolCard ?? false;
  const mayType = enabled && Boolean(status?.isTyping) && text !== '' && !isContentFinished && !isAllFinished;

  const show = useEffectEvent((length: number) => {
    dispatch(streamActions.consumeBufferContent({ chat_id, msg_id, length }));
    options.onContentUpdate?.();
  });
  const finishContent = useEffectEvent(() => {
    setIsContentFinished(true);
    options.onContentFinished?.();
  });
  const finishAll = useEffectEvent(() => {
    finishContent();
    setIsAllFinished(true);
    options.onAllFinished?.();
    dispatch(completeStreamMessageWithDelay({ chat_id, msg_id }));
  });

  // The card of a tool call stands below its text: it need not wait for the typing.
  useEffect(() => {
    if (!hasToolCard) return;
    const length = selectStreamMessage(chat_id, msg_id)(store.getState())?.text.length ?? 0;
    if (length > 0) show(length);
    finishContent();
  }, [hasToolCard, chat_id, msg_id, store]);

  useEffect(() => {
    if (!mayType) return undefined;
    let position = selectTypewriterStatus(chat_id, msg_id)(store.getState())?.shownLength ?? 0;
    let pace = new TypingPace(position, performance.now());
    let timer: ReturnType<typeof setTimeout> | undefined;
    let callOff: () => void;

    const step = (time: number) => {
      const current = selectStreamMessage(chat_id, msg_id)(store.getState());
      if (!current) return;
      const { length } = current.text;
      if (position < length) {
        const place = pace.advance(length, time);
        const shown = current.shownText.length;
        const due = shown + afterWholeSign(current.waitingText, place - shown);
        if (due > position) show((position = due));
        callOff = beforeNextDrawing(step);
      } else if (current.isComplete) {
        finishAll();
      } else {
        timer = setTimeout(() => {
          pace = new TypingPace(position, performance.now());
          callOff = beforeNextDrawing(step);
        }, WAIT_MS);
      }
    };
    callOff = beforeNextDrawing(step);
    return () => {
      callOff();
      clearTimeout(timer);
    };
  }, [mayType, chat_id, msg_id, store]);

  return {
    displayContent: isAllFinished ? text : (entry?.shownText ?? ''),
    isTyping: status?.isTyping ?? false,
    isContentFinished: isContentFinished || Boolean(entry?.isComplete && !entry.isStreaming),
    isAllFinished,
    progress: status?.shownLength ?? 0,
    totalLength: text.length,
  };
}
