import { EDITING_MARKS } from './source-slide.ts';

/** What an edit did to one place of the document, so exactly that it can be taken back and done again. */
export type Change =
  | { readonly element: Element; readonly name: string; readonly before: string | null; readonly after: string | null }
  | { readonly text: CharacterData; readonly before: string; readonly after: string }
  | {
      readonly parent: Node;
      readonly added: readonly Node[];
      readonly removed: readonly Node[];
      readonly next: Node | null;
      /** New elements can bring along what was removed. Taking it back fetches it from there, and notes its places. */
      readonly fetched: Place[];
    };
type Place = readonly [node: Node, parent: Node, next: Node | null];
/** A place between two characters or two nodes. */
type Caret = readonly [node: Node, offset: number];

/** Records tell what was before; what came after is what the next one of the same place found, or what is there now. */
export function readChanges(records: readonly MutationRecord[]): Change[] {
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
      if (EDITING_MARKS.has(name)) return [];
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
    return [{ parent: target, added: [...addedNodes], removed: [...removedNodes], next, fetched: [] }];
  });
  return changes.toReversed();
}

/** Adds what happened next. Letters typed one after another, and the steps of a drag, are one change. */
export function addChange(changes: Change[], change: Change): void {
  const joined = join(changes.at(-1), change);
  if (!joined) changes.push(change);
  else if (joined.before === joined.after) changes.pop();
  else changes[changes.length - 1] = joined;
}

function join(last: Change | undefined, change: Change) {
  if (!last || 'parent' in last || 'parent' in change) return undefined;
  if ('text' in change) return 'text' in last && last.text === change.text && { ...change, before: last.before };
  const isSame = 'element' in last && last.element === change.element && last.name === change.name;
  return isSame && { ...change, before: last.before };
}

/** Does all of them again, or takes them back. The caret stands where the last one was. */
export function applyChanges(changes: readonly Change[], direction: 'back' | 'forth'): void {
  let caret: Caret | undefined;
  for (const change of direction === 'back' ? changes.toReversed() : changes) {
    caret = applyChange(change, direction) ?? caret;
  }
  if (!caret) return;
  const [node] = caret;
  const typed = node.nodeType === Node.ELEMENT_NODE ? (node as HTMLElement) : node.parentElement;
  if (typed?.isContentEditable) node.ownerDocument?.getSelection()?.collapse(...caret);
}

function applyChange(change: Change, direction: 'back' | 'forth'): Caret | undefined {
  const isBack = direction === 'back';
  if ('element' in change) {
    const value = isBack ? change.before : change.after;
    if (value === null) change.element.removeAttribute(change.name);
    else change.element.setAttribute(change.name, value);
    return undefined;
  }
  if ('text' in change) return writeText(change.text, isBack ? change.before : change.after);

  const { parent, next, added, removed, fetched } = change;
  for (const node of isBack ? added : removed) parent.removeChild(node);
  for (const [node, home, follower] of fetched.splice(0).toReversed()) home.insertBefore(node, follower);
  for (const node of isBack ? removed : added) {
    if (isBack && node.parentNode) fetched.push([node, node.parentNode, node.nextSibling]);
    parent.insertBefore(node, next);
  }
  const nodes = [...parent.childNodes];
  return [parent, next ? nodes.indexOf(next as ChildNode) : nodes.length];
}

/** Replaces only the part that differs, and tells where that ends. */
function writeText(text: CharacterData, data: string): Caret {
  const { data: old } = text;
  const shorter = Math.min(old.length, data.length);
  let start = 0;
  while (start < shorter && old[start] === data[start]) start += 1;
  let end = 0;
  while (end < shorter - start && old.at(-1 - end) === data.at(-1 - end)) end += 1;
  text.replaceData(start, old.length - start - end, data.slice(start, data.length - end));
  return [text, data.length - end];
}
