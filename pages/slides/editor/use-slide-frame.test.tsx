import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { SlideEditorMessage } from '#contract/frames/slide-editor.ts';
import type { EditedDeck } from './deck.ts';
import { useSlideFrame } from './use-slide-frame.ts';

const deckOf = (...paths: readonly string[]): EditedDeck => ({
  chatId: 1,
  websiteId: 2,
  slides: paths.map((path) => `https://decks.example/${path}`),
  paths,
});

test('a deck that gets other slides waits until what was typed is saved, and the user stays on the same slide', () => {
  const { result, rerender } = renderHook(useSlideFrame, { initialProps: deckOf('one.html', 'two.html') });
  const frame = document.createElement('iframe');
  document.body.append(frame);
  result.current.frame.current = frame;
  const heard = vi.spyOn(frame.contentWindow as Window, 'postMessage');
  const tell = (data: SlideEditorMessage) =>
    act(() => void dispatchEvent(new MessageEvent('message', { source: frame.contentWindow, data })));
  const tellUnsaved = (isUnsaved: boolean) =>
    tell({ type: 'ELEMENT_STATE_UPDATE', payload: { ...result.current.elementState, isUnsaved } });

  const { address } = result.current;
  tell({ type: 'SLIDE_CHANGED', payload: { slideIndex: 1 } });
  tellUnsaved(true);
  const newest = deckOf('new.html', 'one.html', 'two.html');
  rerender(newest);
  expect(result.current).toMatchObject({ activeSlideIndex: 1, deck: { paths: ['one.html', 'two.html'] } });
  expect(heard).not.toHaveBeenCalled();

  tellUnsaved(false);
  expect(result.current).toMatchObject({ address, activeSlideIndex: 2, deck: newest });
  expect(heard).toHaveBeenCalledExactlyOnceWith({ type: 'DECK_CHANGED', payload: newest }, location.origin);
  frame.remove();
});

test('a slide that is clicked before the frame listens comes on the stage as soon as it does', () => {
  const { result } = renderHook(useSlideFrame, { initialProps: deckOf('one.html', 'two.html') });
  const frame = document.createElement('iframe');
  document.body.append(frame);
  result.current.frame.current = frame;
  const heard = vi.spyOn(frame.contentWindow as Window, 'postMessage');
  result.current.tell('SWITCH_SLIDE', { slideIndex: 1 });
  expect(heard).not.toHaveBeenCalled();

  const data: SlideEditorMessage = { type: 'ELEMENT_STATE_UPDATE', payload: result.current.elementState };
  act(() => void dispatchEvent(new MessageEvent('message', { source: frame.contentWindow, data })));
  result.current.tell('SWITCH_SLIDE', { slideIndex: 0 });
  expect(heard.mock.calls.map(([message]) => message as unknown)).toEqual([
    { type: 'SWITCH_SLIDE', payload: { slideIndex: 1 } },
    { type: 'SWITCH_SLIDE', payload: { slideIndex: 0 } },
  ]);
  frame.remove();
});
