import type { SlideEditorCommand } from '#contract/frames/slide-editor.ts';
import { tellHost } from '../host.ts';
import type { OpenSlide } from '../open-slide.ts';
import type { SlideEditing } from '../SlideManager.ts';

/** Edits the slide on the stage, as the user and the toolbar of the editor's page want it. */
export class InteractManager implements SlideEditing {
  readonly #isUnsaved: () => boolean;
  #slide?: OpenSlide;

  constructor(isUnsaved: () => boolean) {
    this.#isUnsaved = isUnsaved;
  }

  show(slide: OpenSlide): void {
    this.#slide = slide;
    this.updateState();
  }

  exitEditMode(): void {
    this.#slide?.history.flushPendingOperations();
  }

  execute({ type }: SlideEditorCommand): void {
    const history = this.#slide?.history;
    const isDone = type === 'UNDO' ? history?.undo() : type === 'REDO' && history?.redo();
    if (isDone) tellHost('CONTENT_CHANGED', { command: type });
  }

  updateState(): void {
    tellHost('ELEMENT_STATE_UPDATE', {
      canUndo: this.#slide?.history.canUndo ?? false,
      canRedo: this.#slide?.history.canRedo ?? false,
      isUnsaved: this.#isUnsaved(),
      isSelected: false,
      isTextElement: false,
      isImageElement: false,
      isImageContainer: false,
      selectedText: '',
      styles: {},
    });
  }
}
