import type { EditedSlide, SlideDeck } from '#contract/frames/slide-editor.ts';
import { loadSlideText, readSlideFile } from './load-slide-text.ts';
import { type OpenSlide, openSlide, untilStyled } from './open-slide.ts';

/** What edits the slide on the stage. */
export interface SlideEditing {
  /** Edits this slide from now on; the one before it is left. */
  readonly show: (slide: OpenSlide) => void;
  /** Others have changed this slide: the answered function shows their version, in which the user goes on. */
  readonly leaveVersion: () => (anew: OpenSlide) => void;
  /** Ends the editing of an element, with what was typed there. */
  readonly exitEditMode: () => void;
  /** The history has moved, or something was typed. */
  readonly updateState: () => void;
}

interface LoadedSlide extends OpenSlide {
  /** What was read or saved last, and after it what was sent since without an answer: the file can hold any of them. */
  fileTexts: readonly [string, ...string[]];
}

const isUnsaved = ({ history, fileTexts }: LoadedSlide) => history.isUnsaved || fileTexts.length > 1;

/** The slides of a deck: one is on the stage, and what was edited in the others is kept. */
export class SlideManager {
  readonly #stage: HTMLElement;
  readonly #editing: SlideEditing;
  #deck: SlideDeck;
  /** By file: slides come, go and move while others are edited. */
  readonly #slides = new Map<string, Promise<LoadedSlide>>();
  readonly #loaded = new Map<string, LoadedSlide>();
  #wanted?: string;
  #shown?: string;
  #following: Promise<unknown> = Promise.resolve();

  constructor(deck: SlideDeck, stage: HTMLElement, editing: SlideEditing) {
    this.#deck = deck;
    this.#stage = stage;
    this.#editing = editing;
  }

  get shownIndex(): number {
    return this.#indexOf(this.#shown);
  }

  getLoaded(index = this.shownIndex): OpenSlide | undefined {
    return this.#loaded.get(this.#fileAt(index) ?? '');
  }

  get isUnsaved(): boolean {
    return this.#loadedInDeck().some(([, slide]) => isUnsaved(slide));
  }

  /** Tells whether this slide has come on the stage; the latest wish counts. Fails if it can't be loaded. */
  async switchToSlide(index: number): Promise<boolean> {
    const file = this.#fileAt(index);
    if (file === undefined) return false;
    this.#wanted = file;
    if (file === this.#shown) return false;
    let slide: LoadedSlide;
    try {
      slide = await this.#load(file);
    } catch (error) {
      const isStillWanted = this.#wanted === file;
      if (isStillWanted) this.#wanted = this.#shown;
      if (isStillWanted) throw error;
      return false;
    }
    if (this.#wanted !== file) return false;

    this.#editing.exitEditMode();
    const last = this.#loaded.get(this.#shown ?? '');
    if (last) last.frame.hidden = true;
    this.#shown = file;
    slide.frame.hidden = false;
    this.#editing.show(slide);
    return true;
  }

  /** Answers where the wanted slide is now; if it is gone, another takes its place. */
  changeDeck(deck: SlideDeck): number {
    const last = this.#indexOf(this.#wanted);
    this.#deck = deck;
    const now = this.#indexOf(this.#wanted);
    return now < 0 ? Math.min(last, deck.slides.length - 1) : now;
  }

  /** The slides whose file may hold another text. */
  getAllEditedHtml(): Record<string, EditedSlide> {
    const edited: Record<string, EditedSlide> = {};
    for (const [index, { history, write, fileTexts }] of this.#loadedInDeck()) {
      history.flushPendingOperations();
      const html = write();
      if (fileTexts.some((text) => text !== html)) edited[index] = { html, fileTexts };
    }
    return edited;
  }

  /** The files hold these texts now. What was edited since is still unsaved. */
  markSaved(texts: Readonly<Record<string, string>>): void {
    for (const [index, slide] of this.#loadedInDeck()) {
      const text = texts[index];
      if (text !== undefined) slide.fileTexts = [text];
      if (slide.write() === slide.fileTexts[0]) slide.history.markSaved();
    }
  }

  /** The files can hold these texts now: until a save succeeds the slides are unsaved, even with all edits undone. */
  markUnanswered(texts: Readonly<Record<string, string>>): void {
    for (const [index, slide] of this.#loadedInDeck()) {
      const text = texts[index];
      if (text !== undefined) slide.fileTexts = [...slide.fileTexts, text];
    }
    this.#editing.updateState();
  }

  /**
   * Shows what others have written into the files. Slides with unsaved edits stay as they are, unless these are given
   * up; then it fails where the file can't be read.
   */
  followFiles(givenUp: readonly number[]): Promise<unknown> {
    const follow = ([index, slide]: [number, LoadedSlide]) => this.#follow(index, slide, givenUp.includes(index));
    const following = this.#following.then(() => Promise.all(this.#loadedInDeck().map(follow)));
    this.#following = following.catch(() => {});
    return following;
  }

  close(): void {
    for (const { history } of this.#loaded.values()) history.close();
  }

  #fileAt(index: number): string | undefined {
    return this.#deck.paths[index] ?? this.#deck.slides[index];
  }

  #indexOf(file: string | undefined): number {
    return this.#deck.slides.findIndex((_address, index) => this.#fileAt(index) === file);
  }

  #loadedInDeck(): [index: number, slide: LoadedSlide][] {
    return [...this.#loaded].flatMap(([file, slide]) => {
      const index = this.#indexOf(file);
      return index < 0 ? [] : [[index, slide]];
    });
  }

  /** A slide that could not be loaded is asked for again the next time. */
  #load(file: string): Promise<LoadedSlide> {
    const known = this.#slides.get(file);
    if (known) return known;
    const loading = this.#read(file);
    this.#slides.set(file, loading);
    loading.catch(() => this.#slides.delete(file));
    return loading;
  }

  async #read(file: string): Promise<LoadedSlide> {
    const { chatId, slides, paths } = this.#deck;
    const index = this.#indexOf(file);
    const address = slides[index] ?? '';
    const loaded = await this.#open(await loadSlideText(chatId, paths[index], address), address);
    this.#loaded.set(file, loaded);
    return loaded;
  }

  async #open(text: string, address: string): Promise<LoadedSlide> {
    const slide = await openSlide(text, address, this.#stage, () => this.#editing.updateState());
    return { ...slide, fileTexts: [text] };
  }

  async #follow(index: number, slide: LoadedSlide, isGivenUp: boolean): Promise<void> {
    const { chatId, slides, paths } = this.#deck;
    const { fileTexts } = slide;
    // The user goes on working, and saving, while the file is read.
    const mayFollow = () => isGivenUp || (!isUnsaved(slide) && slide.fileTexts === fileTexts);
    if (!mayFollow()) return;
    const text = await readSlideFile(chatId, paths[index]).catch(() => undefined);
    if (text === undefined && isGivenUp) throw new Error(`The file of slide ${index} can't be read`);
    if (text === undefined || (text === fileTexts[0] && !isGivenUp)) return;
    const anew = await this.#open(text, slides[index] ?? '');
    await untilStyled(anew);
    if (!mayFollow()) {
      leave(anew);
      return;
    }
    const old = { ...slide };
    const isShown = slide === this.getLoaded();
    const showAnew = isShown ? this.#editing.leaveVersion() : undefined;
    // It remains the same slide for whatever comes late, such as a picture that is being loaded for it.
    Object.assign(slide, anew);
    slide.frame.hidden = !isShown;
    showAnew?.(slide);
    leave(old);
  }
}

function leave({ frame, history }: OpenSlide): void {
  history.close();
  frame.remove();
}
