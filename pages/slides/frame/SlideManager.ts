import type { EditedSlide, SlideDeck } from '#contract/frames/slide-editor.ts';
import { loadSlideText } from './load-slide-text.ts';
import { type OpenSlide, openSlide } from './open-slide.ts';

/** What edits the slide on the stage. */
export interface SlideEditing {
  /** Edits this slide from now on; the one before it is left. */
  readonly show: (slide: OpenSlide) => void;
  /** Ends the editing of an element, with what was typed there. */
  readonly exitEditMode: () => void;
  /** The history has moved, or something was typed. */
  readonly updateState: () => void;
}

interface LoadedSlide extends OpenSlide {
  /** What the file holds, as far as this editor knows. */
  savedText: string;
}

/** The slides of a deck: one is on the stage, and what was edited in the others is kept. */
export class SlideManager {
  readonly #deck: SlideDeck;
  readonly #stage: HTMLElement;
  readonly #editing: SlideEditing;
  readonly #slides = new Map<number, Promise<LoadedSlide>>();
  readonly #loaded = new Map<number, LoadedSlide>();
  #wantedIndex = -1;
  #shownIndex = -1;

  constructor(deck: SlideDeck, stage: HTMLElement, editing: SlideEditing) {
    this.#deck = deck;
    this.#stage = stage;
    this.#editing = editing;
  }

  /** Without an index the slide on the stage. */
  getLoaded(index = this.#shownIndex): OpenSlide | undefined {
    return this.#loaded.get(index);
  }

  get isUnsaved(): boolean {
    return [...this.#loaded.values()].some(({ history }) => history.isUnsaved);
  }

  /** Tells whether this slide has come on the stage; the latest wish counts. Fails if it can't be loaded. */
  async switchToSlide(index: number): Promise<boolean> {
    if (index === this.#shownIndex || !this.#deck.slides[index]) {
      if (index === this.#shownIndex) this.#wantedIndex = index;
      return false;
    }
    this.#wantedIndex = index;
    let slide: LoadedSlide;
    try {
      slide = await this.#load(index);
    } catch (error) {
      const isStillWanted = this.#wantedIndex === index;
      if (isStillWanted) this.#wantedIndex = this.#shownIndex;
      if (isStillWanted) throw error;
      return false;
    }
    if (this.#wantedIndex !== index) return false;

    this.#editing.exitEditMode();
    const last = this.getLoaded();
    if (last) last.frame.hidden = true;
    this.#shownIndex = index;
    slide.frame.hidden = false;
    this.#editing.show(slide);
    return true;
  }

  /** The slides whose text is no longer that of their file. */
  getAllEditedHtml(): Record<string, EditedSlide> {
    const edited: Record<string, EditedSlide> = {};
    for (const [index, { history, write, savedText: source }] of this.#loaded) {
      history.flushPendingOperations();
      const html = write();
      if (html !== source) edited[index] = { html, source };
    }
    return edited;
  }

  /** The files hold these texts now. What was edited since is still unsaved. */
  markSaved(texts: Readonly<Record<string, string>>): void {
    for (const [index, slide] of this.#loaded) {
      slide.savedText = texts[index] ?? slide.savedText;
      if (slide.write() === slide.savedText) slide.history.markSaved();
    }
  }

  close(): void {
    for (const { history } of this.#loaded.values()) history.close();
  }

  /** A slide that could not be loaded is asked for again the next time. */
  #load(index: number): Promise<LoadedSlide> {
    const known = this.#slides.get(index);
    if (known) return known;
    const loading = this.#open(index);
    this.#slides.set(index, loading);
    loading.catch(() => this.#slides.delete(index));
    return loading;
  }

  async #open(index: number): Promise<LoadedSlide> {
    const { chatId, slides, paths } = this.#deck;
    const address = slides[index] ?? '';
    const text = await loadSlideText(chatId, paths[index], address);
    const slide = await openSlide(text, address, this.#stage, () => this.#editing.updateState());
    const loaded = { ...slide, savedText: text };
    this.#loaded.set(index, loaded);
    return loaded;
  }
}
