import { ELEMENT_ID } from './source-slide.ts';

/** What one change did to the document, so exactly that it can be taken back and done again. */
type Change =
  | { readonly element: Element; readonly name: string; readonly before: string | null; readonly after: string | null }
  | { readonly text: CharacterData; readonly before: string; readonly after: string }
  | {
      readonly parent: Node;
      readonly added: readonly Node[];
      readonly removed: readonly Node[];
      readonly next: Node | null;
    };

/** One step back and forth. */
interface EditOperation {
  readonly changes: Change[];
  /** Further changes under the same key belong to it, as long as they follow each other quickly. */
  readonly key?: string;
}

const MAX_OPERATIONS = 100;
const MERGE_DELAY_MS = 400;
const TYPING = 'typing';
/** Marks of the editor: they come and go without being edits. */
const MARKS = new Set([ELEMENT_ID, 'contenteditable']);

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
   * All that `edit` does is one step; with a key, together with what the same key did just before. Tells whether it
   * changed anything.
   */
  edit(edit: () => void, key?: string): boolean {
    this.#add(this.#observer.takeRecords(), TYPING);
    if (key === undefined || this.#pending?.key !== key) this.flushPendingOperations();
    edit();
    const hasChanged = this.#add(this.#observer.takeRecords(), key);
    if (key === undefined) this.flushPendingOperations();
    return hasChanged;
  }

  /** Ends the step that still waits for more of its kind. */
  flushPendingOperations(): void {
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
    for (const change of operation.changes.toReversed()) apply(change, 'back');
    this.#position -= 1;
    return this.#moved();
  }

  redo(): boolean {
    this.flushPendingOperations();
    const operation = this.#operations[this.#position];
    if (!operation) return false;
    for (const change of operation.changes) apply(change, 'forth');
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
    if (this.#pending && this.#pending.key !== key) this.flushPendingOperations();
    const isNew = !this.#pending;
    this.#pending ??= { changes: [], key };
    this.#pending.changes.push(...changes);
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => this.flushPendingOperations(), MERGE_DELAY_MS);
    if (isNew) this.#onChange();
    return true;
  }
}

/** Records tell what was before; what came after is what the next one of the same place found, or what is there now. */
function readChanges(records: readonly MutationRecord[]): Change[] {
  const later = new Map<Node, Map<string, string | null>>();
  const takeAfter = (node: Node, name: string, now: string | null, before: string | null) => {
    const known = later.get(node) ?? new Map<string, string | null>();
    const after = known.has(name) ? (known.get(name) ?? null) : now;
    later.set(node, known.set(name, before));
    return after;
  };
  const changes = records.toReversed().flatMap((record): Change[] => {
    const { target, oldValue } = record;
    if (record.type === 'attributes') {
      const element = target as Element;
      const name = record.attributeName ?? '';
      if (MARKS.has(name)) return [];
      const after = takeAfter(element, name, element.getAttribute(name), oldValue);
      return after === oldValue ? [] : [{ element, name, before: oldValue, after }];
    }
    if (record.type === 'characterData') {
      const text = target as CharacterData;
      const before = oldValue ?? '';
      const after = takeAfter(text, '', text.data, before) ?? '';
      return after === before ? [] : [{ text, before, after }];
    }
    const { addedNodes, removedNodes, nextSibling: next } = record;
    return [{ parent: target, added: [...addedNodes], removed: [...removedNodes], next }];
  });
  return changes.toReversed();
}

function apply(change: Change, direction: 'back' | 'forth'): void {
  const isBack = direction === 'back';
  if ('element' in change) {
    const value = isBack ? change.before : change.after;
    if (value === null) change.element.removeAttribute(change.name);
    else change.element.setAttribute(change.name, value);
  } else if ('text' in change) {
    change.text.data = isBack ? change.before : change.after;
  } else {
    const [gone, back] = isBack ? [change.added, change.removed] : [change.removed, change.added];
    for (const node of gone) change.parent.removeChild(node);
    for (const node of back) change.parent.insertBefore(node, change.next);
  }
}
