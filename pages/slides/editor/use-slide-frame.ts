import { useCallback, useEffect, useEffectEvent, useMemo, useRef, useState } from 'react';
import type { SlideEditorMessage, SlideEditorMessages, SlideElementState } from '#contract/frames/slide-editor.ts';
import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { readSlideFile } from '../frame/load-slide-text.ts';
import { slideFrameAddress } from '../frame-address.ts';
import type { EditedDeck } from './deck.ts';

const NOTHING_SELECTED: SlideElementState = {
  canUndo: false,
  canRedo: false,
  isUnsaved: false,
  isSelected: false,
  isTextElement: false,
  isImageElement: false,
  isImageContainer: false,
  selectedText: '',
  styles: {},
};
const ANSWER_TIME = 10_000;

/** The frame with the slides: what it tells, and a way to speak to it. */
export function useSlideFrame(newest: EditedDeck) {
  const frame = useRef<HTMLIFrameElement>(null);
  const [elementState, setElementState] = useState(NOTHING_SELECTED);
  const [activeSlideIndex, setActiveSlideIndex] = useState(0);
  /** What the text of a new link is to be; the frame asks for it. */
  const [linkText, setLinkText] = useState<string>();

  // A slide that is gone takes along what was typed there: the new deck waits until that is saved.
  const [deck, setDeck] = useState(newest);
  if (deck !== newest && !elementState.isUnsaved) {
    setDeck(newest);
    const place = newest.paths.indexOf(deck.paths[activeSlideIndex] ?? '');
    // If it is gone, the frame tells which one shows in its place.
    if (place >= 0) setActiveSlideIndex(place);
  }
  const hasSlides = deck.slides.length > 0;
  // The frame stays, with its slides and their histories, and hears of every later deck.
  // oxlint-disable-next-line react/exhaustive-deps
  const address = useMemo(() => (hasSlides ? slideFrameAddress(deck) : undefined), [hasSlides]);

  /** What is told before the frame listens waits for its first word. */
  const early = useRef<(() => void)[]>(undefined);
  useEffect(() => {
    early.current = [];
  }, [address]);

  const tell = useCallback(<Type extends keyof SlideEditorMessages>(type: Type, payload: SlideEditorMessages[Type]) => {
    const send = () => frame.current?.contentWindow?.postMessage({ type, payload }, location.origin);
    if (early.current) early.current.push(send);
    else send();
  }, []);

  const readFirstSlide = useEffectEvent(async () => {
    const [path] = deck.paths;
    if (path) tell('SLIDE_READ', { path, text: await readSlideFile(deck.chatId, path).catch(() => undefined) });
  });
  // Both take their time: the frame to start, and the service to answer.
  useEffect(() => {
    if (address) void readFirstSlide();
  }, [address]);

  const files = deck.paths.join('\n');
  const knownFiles = useRef(files);
  useEffect(() => {
    if (knownFiles.current === files) return;
    knownFiles.current = files;
    tell('DECK_CHANGED', deck);
  }, [files, deck, tell]);

  const listen = useCallback((onMessage: (message: SlideEditorMessage) => void) => {
    const onEvent = ({ source, data }: MessageEvent<unknown>) => {
      const isOurs = source !== null && source === frame.current?.contentWindow;
      if (isOurs && data && typeof data === 'object' && 'type' in data) onMessage(data as SlideEditorMessage);
    };
    addEventListener('message', onEvent);
    return () => removeEventListener('message', onEvent);
  }, []);

  useEffect(
    () =>
      listen(({ type, payload }) => {
        const waiting = early.current ?? [];
        early.current = undefined;
        for (const send of waiting) send();
        if (type === 'ELEMENT_STATE_UPDATE' && payload) setElementState(payload);
        else if (type === 'SLIDE_CHANGED' && payload) setActiveSlideIndex(payload.slideIndex);
        else if (type === 'SLIDE_FAILED') toast.error(t('ppt_slide_failed_to_load'));
        else if (type === 'NOTICE' && payload) toast[payload.kind](payload.text);
        else if (type === 'NOTICE') toast.clear();
        else if (type === 'TRIGGER_LINK_INSERT_FOR_ELEMENT') setLinkText(payload?.selectedText ?? '');
      }),
    [listen],
  );

  /** Fails when the frame does not answer. */
  const collect = useCallback(() => {
    const { promise, resolve, reject } = Promise.withResolvers<SlideEditorMessages['ALL_EDITED_HTML']>();
    const stopListening = listen(({ type, payload }) => type === 'ALL_EDITED_HTML' && payload && resolve(payload));
    const timer = setTimeout(() => reject(new Error('The slides did not answer')), ANSWER_TIME);
    tell('GET_ALL_EDITED_HTML', {});
    return promise.finally(() => {
      stopListening();
      clearTimeout(timer);
    });
  }, [listen, tell]);

  return { deck, frame, address, elementState, activeSlideIndex, linkText, setLinkText, tell, listen, collect };
}
