import { addChange, applyChanges, type Change, readChanges } from './changes.ts';

/** One step back and forth. */
interface EditOperation {
  readonly changes: Change[];
  /** Further changes under the same key belong to it, as long as they follow each other quickly. */
  readonly key?: string;
}

const MAX_OPERATIONS = 100;
const MERGE_DELAY_MS = 400;
const TYPING = 'typing';
/** A pause in typing ends a step. */
const TYPING_DELAY_MS = 1000;

/**
 * The history of a slide. No script runs there, so whatever changes its document is an edit: it is recorded as it
 * happens, with the very nodes and texts, and taking it back leaves no trace.
 */
export class OperationManager {
  readonly #observer: MutationObserver;
  readonly #onChange: () => void;
  #operations: EditOperation[] = [];
  /** How many of them are applied. */
  #position = 0;
  #pending?: EditOperation;
  #timer?: ReturnType<typeof setTimeout>;
  /** Whether an edit or a step through the history is half done. */
  #isBusy = false;
  /** Whether all that happens belongs to the pending operation. */
  #isHeld = false;
  /** The last operation that a save has taken over; none at the beginning. */
  #saved?: EditOperation;
  /** The last one that was dropped from the beginning of the list. */
  #dropped?: EditOperation;

  constructor(document: Document, onChange: () => void) {
    this.#onChange = onChange;
    this.#observer = new MutationObserver((records) => this.#add(records, TYPING));
    this.#observer.observe(document, {
      subtree: true,
      childList: true,
      attributes: true,
      attributeOldValue: true,
      characterData: true,
      characterDataOldValue: true,
    });
  }

  get canUndo(): boolean {
    return this.#position > 0 || this.#pending !== undefined;
  }

  get canRedo(): boolean {
    return this.#position < this.#operations.length;
  }

  get isUnsaved(): boolean {
    return this.#pending !== undefined || this.#last() !== this.#saved;
  }

  /**
   * All that `edit` does is one step; with a key, together with what the same key did just before. An edit that answers
   * `false` is taken back at once. Tells whether anything has changed.
   */
  edit(edit: () => unknown, key?: string): boolean {
    this.#add(this.#observer.takeRecords(), TYPING);
    if (key === undefined || this.#pending?.key !== key) this.flushPendingOperations();
    const isWanted = this.#inOneGo(() => edit() !== false);
    const records = this.#observer.takeRecords();
    if (!isWanted) {
      this.#inOneGo(() => applyChanges(readChanges(records), 'back'));
      this.#observer.takeRecords();
      return false;
    }
    const hasChanged = this.#add(records, key);
    if (key === undefined) this.flushPendingOperations();
    return hasChanged;
  }

  /** What the editor does to the document for itself is no edit. */
  ignore(change: () => void): void {
    this.#add(this.#observer.takeRecords(), TYPING);
    change();
    this.#observer.takeRecords();
  }

  /** All that happens until the answered function is called is one step, however long it takes. */
  beginStep(): () => void {
    this.flushPendingOperations();
    this.#isHeld = true;
    return () => {
      this.#isHeld = false;
      this.flushPendingOperations();
    };
  }

  /** Ends the step that still waits for more of its kind. */
  flushPendingOperations(): void {
    if (this.#isBusy) return;
    this.#add(this.#observer.takeRecords(), TYPING);
    clearTimeout(this.#timer);
    if (!this.#pending) return;
    this.#operations.splice(this.#position, Infinity, this.#pending);
    this.#pending = undefined;
    if (this.#operations.length > MAX_OPERATIONS) this.#dropped = this.#operations.shift();
    this.#position = this.#operations.length;
    this.#onChange();
  }

  undo(): boolean {
    this.flushPendingOperations();
    const operation = this.#operations[this.#position - 1];
    if (!operation) return false;
    this.#inOneGo(() => applyChanges(operation.changes, 'back'));
    this.#position -= 1;
    return this.#moved();
  }

  redo(): boolean {
    this.flushPendingOperations();
    const operation = this.#operations[this.#position];
    if (!operation) return false;
    this.#inOneGo(() => applyChanges(operation.changes, 'forth'));
    this.#position += 1;
    return this.#moved();
  }

  /** What is on the stage is in the file now. */
  markSaved(): void {
    this.flushPendingOperations();
    this.#saved = this.#last();
    this.#onChange();
  }

  close(): void {
    clearTimeout(this.#timer);
    this.#observer.disconnect();
  }

  /** When it removes the element that has the focus, listeners to that run in between, and ask for the end of a step. */
  #inOneGo<Result>(change: () => Result): Result {
    this.#isBusy = true;
    try {
      return change();
    } finally {
      this.#isBusy = false;
    }
  }

  #last(): EditOperation | undefined {
    return this.#operations[this.#position - 1] ?? this.#dropped;
  }

  /** What the history itself does is no edit. */
  #moved(): true {
    this.#observer.takeRecords();
    this.#onChange();
    return true;
  }

  #add(records: readonly MutationRecord[], key: string | undefined): boolean {
    const changes = readChanges(records);
    if (changes.length === 0) return false;
    if (!this.#isHeld && this.#pending && this.#pending.key !== key) this.flushPendingOperations();
    const { changes: pending } = (this.#pending ??= { changes: [], key });
    const isNew = pending.length === 0;
    for (const change of changes) addChange(pending, change);

    clearTimeout(this.#timer);
    const isUndone = pending.length === 0;
    if (isUndone) this.#pending = undefined;
    else if (!this.#isHeld) {
      this.#timer = setTimeout(() => this.flushPendingOperations(), key === TYPING ? TYPING_DELAY_MS : MERGE_DELAY_MS);
    }
    if (isNew || isUndone) this.#onChange();
    return true;
  }
}
