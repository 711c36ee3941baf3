import { tellHost } from '../host.ts';
import { ELEMENT_ID } from '../source-slide.ts';
import { copyElement } from './change-structure.ts';
import { type Corner, type Gesture, startMove, startResize } from './gestures.ts';
import { replaceImage } from './images.ts';
import type { InteractManager } from './InteractManager.ts';
import { uploadChosenImage } from './load-new-image.ts';

/** So that a copy doesn't hide what it was made of. */
const COPY_OFFSET = 16;

/** Moves the element with the pointer, or draws one of its corners, in one step of the history. */
export function startGesture(
  { element, slide, view }: InteractManager,
  corner?: Corner,
): { readonly move: Gesture; readonly end: () => void } | undefined {
  if (!element || !slide) return undefined;
  const endStep = slide.history.beginStep();
  const gesture = corner ? startResize(element, corner) : startMove(element);
  let drawWithOthers: (() => void) | undefined;
  const move: Gesture = (x, y) => {
    if (!corner) drawWithOthers ??= drawAlone(element);
    gesture(x, y);
    view.place();
  };
  const end = () => {
    drawWithOthers?.();
    endStep();
  };
  return { move, end };
}

/** So a step costs no more on a full slide than on an empty one. */
function drawAlone(element: Element): () => void {
  const [sheet] = element.ownerDocument.adoptedStyleSheets;
  sheet?.insertRule(`[${ELEMENT_ID}="${element.getAttribute(ELEMENT_ID)}"] { will-change: translate }`);
  return () => sheet?.deleteRule(0);
}

export function moveBy(editing: InteractManager, x: number, y: number): void {
  const { element } = editing;
  if (element) editing.change('MOVE_ELEMENT', () => startMove(element)(x, y), 'move');
}

export function copy(editing: InteractManager): void {
  const { element } = editing;
  if (!element) return;
  editing.insert('COPY_ELEMENT', () => {
    const made = copyElement(element);
    const [from, to] = [element.getBoundingClientRect(), made.getBoundingClientRect()];
    if (from.x === to.x && from.y === to.y) startMove(made)(COPY_OFFSET, COPY_OFFSET);
    return made;
  });
}

export function remove(editing: InteractManager): void {
  const { element } = editing;
  editing.exitEditMode();
  if (element) editing.change('DELETE_ELEMENT', () => element.remove());
}

/** Asks for the address in the editor's page, which answers with a command. */
export function askForLink({ element, selectedText }: InteractManager): void {
  tellHost('TRIGGER_LINK_INSERT_FOR_ELEMENT', {
    selectedText: selectedText || (element?.textContent ?? '').trim(),
    elementId: element?.getAttribute(ELEMENT_ID) ?? undefined,
  });
}

/** The upload can take longer than the element stays selected, and its slide on the stage. */
export function uploadImage(editing: InteractManager): Promise<void> {
  const { element, slide } = editing;
  return uploadChosenImage((address) => {
    const isReplaced = (element && slide?.history.edit(() => replaceImage(element, address))) ?? false;
    if (isReplaced) editing.tellChange('REPLACE_IMAGE');
    return isReplaced;
  });
}
