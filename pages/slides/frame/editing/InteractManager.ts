import type { SlideEditorCommand } from '#contract/frames/slide-editor.ts';
import { t } from '#pages/base/translate.ts';
import { toast } from '#pages/core/toast.ts';
import { tellHost } from '../host.ts';
import type { OpenSlide } from '../open-slide.ts';
import type { SlideEditing } from '../SlideManager.ts';
import { ELEMENT_ID } from '../source-slide.ts';
import { changeStructure, copyElement } from './change-structure.ts';
import { readCommand } from './commands.ts';
import { findById } from './element-ids.ts';
import { getElementTag, hasWords, isTextElement } from './element-kinds.ts';
import { getElementStyles } from './element-state.ts';
import { type Corner, type Gesture, startMove, startResize } from './gestures.ts';
import { insertImage, insertInCentre, replaceImage } from './images.ts';
import { listenToSlide } from './listen-to-slide.ts';
import { loadNewImage, uploadChosenImage } from './load-new-image.ts';

/** What the editor draws above the slide. */
export interface EditingView {
  readonly element?: Element;
  readonly box?: DOMRect;
  readonly hovered?: { readonly name: string; readonly box: DOMRect };
  /** Counts the changes after which the element can need other tools. */
  readonly revision: number;
}

/** So that a copy doesn't hide what it was made of. */
const COPY_OFFSET = 16;

/** Edits the slide on the stage, one element at a time, as the user and the toolbar of the editor's page want it. */
export class InteractManager implements SlideEditing {
  readonly #isUnsaved: () => boolean;
  readonly #listeners = new Set<() => void>();
  readonly #sizes = new ResizeObserver(() => this.place());
  #view: EditingView = { revision: 0 };
  #slide?: OpenSlide;
  #element?: Element;
  /** What the slide itself says of typing in the element. */
  #ownEditable: string | null = null;
  #closing = new AbortController();

  constructor(isUnsaved: () => boolean) {
    this.#isUnsaved = isUnsaved;
  }

  readonly getView = (): EditingView => this.#view;

  readonly subscribe = (listener: () => void): (() => void) => {
    this.#listeners.add(listener);
    return () => void this.#listeners.delete(listener);
  };

  get element(): Element | undefined {
    return this.#element;
  }

  get selectedText(): string {
    return this.#slide?.document.getSelection()?.toString().trim() ?? '';
  }

  show(slide: OpenSlide): void {
    this.close();
    this.#closing = new AbortController();
    this.#slide = slide;
    listenToSlide(slide, this, this.#closing.signal);
    this.updateState();
  }

  close(): void {
    this.#closing.abort();
    this.#sizes.disconnect();
  }

  enterEditMode(element: Element): void {
    this.exitEditMode();
    this.#element = element;
    this.#sizes.observe(element);
    if (hasWords(element)) {
      this.#ownEditable = element.getAttribute('contenteditable');
      element.setAttribute('contenteditable', 'true');
      // Whoever uses the toolbar of the editor's page keeps the keyboard there.
      if (element.ownerDocument.hasFocus()) (element as HTMLElement).focus({ preventScroll: true });
    }
    this.hover(undefined);
    this.updateState();
    const { tagName, id } = element;
    tellHost('ELEMENT_SELECTED', { tagName, className: element.getAttribute('class') ?? '', id });
  }

  exitEditMode(): void {
    const element = this.#element;
    this.#element = undefined;
    this.#sizes.disconnect();
    if (element && this.#ownEditable !== null) element.setAttribute('contenteditable', this.#ownEditable);
    else element?.removeAttribute('contenteditable');
    this.#ownEditable = null;
    this.#slide?.history.flushPendingOperations();
    this.updateState();
    tellHost('ELEMENT_DESELECTED');
  }

  hover(element: Element | undefined): void {
    const isShown = element && element !== this.#element;
    if (!isShown && !this.#view.hovered) return;
    this.#draw({
      hovered: isShown ? { name: getElementTag(element), box: element.getBoundingClientRect() } : undefined,
    });
  }

  /** Draws the frame around the element again, wherever it is by now. */
  place(): void {
    if (this.#element) this.#draw({ box: this.#element.getBoundingClientRect() });
  }

  execute(command: SlideEditorCommand): void {
    const { type } = command;
    if (type === 'UNDO' || type === 'REDO') this.travel(type);
    else if (type === 'INSERT_IMAGE_FROM_URL') {
      if (!command.value) return;
      void this.#insertImage(command.value);
      this.#tellChange(type);
    } else if (this.#element) {
      const { edit, key } = readCommand(command, this.#element);
      this.#change(type, edit, key);
    } else toast.info(t('ppt_interact_no_element'));
  }

  travel(direction: 'UNDO' | 'REDO'): void {
    const history = this.#slide?.history;
    const isDone = direction === 'UNDO' ? history?.undo() : history?.redo();
    if (isDone) this.#tellChange(direction);
  }

  /** Moves the element with the pointer, or draws one of its corners. */
  startGesture(corner?: Corner): { readonly move: Gesture; readonly end: () => void } | undefined {
    const element = this.#element;
    if (!element || !this.#slide) return undefined;
    const end = this.#slide.history.beginStep();
    const gesture = corner ? startResize(element, corner) : startMove(element);
    const move: Gesture = (x, y) => {
      gesture(x, y);
      this.place();
    };
    return { move, end };
  }

  moveBy(x: number, y: number): void {
    const element = this.#element;
    if (element) this.#change('MOVE_ELEMENT', () => startMove(element)(x, y), 'move');
  }

  copy(): void {
    const element = this.#element;
    if (!element) return;
    let copy: Element | undefined;
    const makeCopy = () => {
      copy = copyElement(element);
      const [from, to] = [element.getBoundingClientRect(), copy.getBoundingClientRect()];
      if (from.x === to.x && from.y === to.y) startMove(copy)(COPY_OFFSET, COPY_OFFSET);
    };
    this.#change('COPY_ELEMENT', makeCopy);
    if (copy) this.enterEditMode(copy);
  }

  remove(): void {
    const element = this.#element;
    if (!element) return;
    this.exitEditMode();
    this.#change('DELETE_ELEMENT', () => element.remove());
  }

  /** Asks for the address in the editor's page, which answers with a command. */
  askForLink(): void {
    const element = this.#element;
    if (!element) return;
    tellHost('TRIGGER_LINK_INSERT_FOR_ELEMENT', {
      selectedText: this.selectedText || (element.textContent ?? '').trim(),
      elementId: element.getAttribute(ELEMENT_ID) ?? undefined,
    });
  }

  /** The upload can take longer than the element stays selected, and its slide on the stage. */
  replaceImage(): Promise<void> {
    const [element, slide] = [this.#element, this.#slide];
    return uploadChosenImage((address) => {
      const isReplaced = element && slide?.history.edit(() => replaceImage(element, address));
      if (isReplaced) this.#tellChange('REPLACE_IMAGE');
      return isReplaced ?? false;
    });
  }

  updateState(): void {
    const element = this.#element?.isConnected ? this.#element : undefined;
    const history = this.#slide?.history;
    tellHost('ELEMENT_STATE_UPDATE', {
      canUndo: history?.canUndo ?? false,
      canRedo: history?.canRedo ?? false,
      isUnsaved: this.#isUnsaved(),
      isSelected: element !== undefined,
      isTextElement: element !== undefined && isTextElement(element),
      isImageElement: element?.localName === 'img',
      isImageContainer: element?.querySelector('img') ? true : false,
      selectedText: this.selectedText,
      styles: element ? getElementStyles(element) : {},
    });
    this.#draw({ element, box: element?.getBoundingClientRect(), revision: this.#view.revision + 1 });
  }

  #draw(change: Partial<EditingView>): void {
    this.#view = { ...this.#view, ...change };
    for (const listener of this.#listeners) listener();
  }

  #change(command: string, edit: () => unknown, key?: string): void {
    let isPossible = true;
    const editIfPossible = () => (isPossible = edit() !== false);
    const hasChanged = this.#slide?.history.edit(editIfPossible, key);
    if (!isPossible) toast.warning(t('ppt_interact_not_possible'));
    else if (hasChanged) this.#tellChange(command);
  }

  #tellChange(command: string): void {
    this.#followElement();
    this.updateState();
    tellHost('CONTENT_CHANGED', { command, element: this.#element?.tagName });
  }

  /** Whatever puts another element into the place of the one that is edited gives it the same id. */
  #followElement(): void {
    if (!this.#slide || !this.#element || this.#element.isConnected) return;
    const successor = findById(this.#slide.document, this.#element.getAttribute(ELEMENT_ID));
    if (successor) this.enterEditMode(successor);
    else this.exitEditMode();
  }

  async #insertImage(address: string): Promise<void> {
    const slide = this.#slide;
    if (!slide) return;
    const { document, history } = slide;
    const image = await loadNewImage(URL.parse(address, document.baseURI)?.href ?? address);
    if (!image) return;
    const edited = slide === this.#slide ? this.#element : undefined;
    const insert = () => changeStructure(document.body, () => insertImage(image, document, edited));
    if (!history.edit(insert)) history.edit(() => insertInCentre(image, document));
    this.updateState();
  }
}
