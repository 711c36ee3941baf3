import { historyCommand, isSaveKey } from '../../slide-keys.ts';
import { tellHost } from '../host.ts';
import type { OpenSlide } from '../open-slide.ts';
import { ignoreHover } from './ignore-hover.ts';
import type { InteractManager } from './InteractManager.ts';
import { keepTextPlain, placeCaret } from './typing.ts';

/** The slide itself is the ground: a click there ends the editing. */
const elementAt = ({ target }: Event) => {
  const element = target as Element;
  return ['html', 'body'].includes(element.localName) ? undefined : element;
};

/** What pointer and keys do in the slide. None of its own scripts runs, and so nothing else hears them. */
export function listenToSlide(openSlide: OpenSlide, editing: InteractManager, signal: AbortSignal) {
  const { document: slide, history } = openSlide;
  const listen = { signal };
  // Parts of a slide can scroll by themselves, and those events don't bubble.
  const listenEverywhere = { signal, capture: true };

  ignoreHover(openSlide);
  slide.addEventListener('pointerover', (event) => editing.view.hover(elementAt(event)), listen);
  slide.addEventListener('pointerout', ({ relatedTarget }) => relatedTarget || editing.view.hover(undefined), listen);
  let pressed: Element | undefined;
  slide.addEventListener('pointerdown', (event) => (pressed = elementAt(event)), listen);
  slide.addEventListener(
    'click',
    (event) => {
      const element = elementAt(event);
      // A selection of words may end outside of them.
      if (pressed && element !== pressed && editing.element?.contains(pressed)) return;
      if (!element) editing.exitEditMode();
      else if (element !== editing.element) {
        editing.enterEditMode(element);
        placeCaret(slide, event.clientX, event.clientY);
      }
    },
    listen,
  );

  const onKey = (event: KeyboardEvent) => {
    // Keys that choose a character of another script mean nothing else.
    if (event.isComposing) return;
    const direction = historyCommand(event);
    if (direction) {
      event.preventDefault();
      editing.travel(direction);
    } else if (isSaveKey(event)) {
      event.preventDefault();
      tellHost('SAVE_WANTED');
    } else if (event.key === 'Escape') editing.exitEditMode();
    else if (event.key === 'Enter') history.flushPendingOperations();
  };
  slide.addEventListener('keydown', onKey, listen);
  // With the focus on a tool above the slide, keys arrive here.
  document.addEventListener('keydown', onKey, listen);
  keepTextPlain(slide, signal);
  slide.addEventListener('focusout', () => history.flushPendingOperations(), listen);

  let selectedText = '';
  slide.addEventListener(
    'selectionchange',
    () => {
      if (selectedText === editing.selectedText) return;
      selectedText = editing.selectedText;
      editing.updateState();
    },
    listen,
  );

  slide.addEventListener('input', () => editing.view.place(), listenEverywhere);
  // A late style sheet changes the look that the tools tell, too.
  const followLook = ({ target }: Event) => {
    if ((target as Element).localName === 'link') ignoreHover(openSlide);
    editing.updateState();
  };
  // A sheet whose own import fails counts as failed, and still gives the slide its look.
  for (const name of ['load', 'error']) slide.addEventListener(name, followLook, listenEverywhere);
  slide.addEventListener(
    'scroll',
    ({ target }) => {
      scrollBack(target as Document | Element);
      editing.view.hover(undefined);
      editing.view.place();
    },
    listenEverywhere,
  );
}

/** Typing at the end of a full slide pushes its beginning out of sight, where nobody could scroll to. */
function scrollBack(scrolled: Document | Element): void {
  const isPage = 'documentElement' in scrolled;
  const boxes = isPage ? [scrolled.documentElement, scrolled.body] : [scrolled];
  const isFixed = boxes.some((box) => getComputedStyle(box).overflowY === 'hidden');
  if (isFixed) (isPage ? scrolled.documentElement : scrolled).scrollTo(0, 0);
}
