/** What keys write that would otherwise press the element in which one types. */
const PRESSING: Readonly<Record<string, string>> = { ' ': ' ', Enter: '\n' };

/** Typed and pasted text stays text: HTML can't keep a paragraph inside a paragraph, or the look of another page. */
export function keepTextPlain(document: Document, signal: AbortSignal): void {
  const insertLines = (text: string) => {
    for (const [index, line] of text.split(/\r?\n/).entries()) {
      if (index > 0) document.execCommand('insertLineBreak');
      if (line) document.execCommand('insertText', false, line);
    }
  };
  const listen = { signal };
  document.addEventListener(
    'keydown',
    (event) => {
      const text = PRESSING[event.key];
      const typedIn = event.target as HTMLElement;
      if (!text || event.isComposing || !typedIn.isContentEditable || !typedIn.closest('button, summary')) return;
      event.preventDefault();
      insertLines(text);
    },
    listen,
  );
  document.addEventListener(
    'beforeinput',
    (event) => {
      if (event.inputType === 'insertParagraph') {
        event.preventDefault();
        document.execCommand('insertLineBreak');
      } else if (event.inputType.startsWith('history')) event.preventDefault();
    },
    listen,
  );
  document.addEventListener(
    'paste',
    (event) => {
      event.preventDefault();
      insertLines(event.clipboardData?.getData('text/plain') ?? '');
    },
    listen,
  );
  for (const name of ['dragstart', 'dragover'] as const) {
    document.addEventListener(
      name,
      (event) => {
        event.preventDefault();
        if (event.dataTransfer) event.dataTransfer.dropEffect = 'none';
      },
      listen,
    );
  }
}

/** Puts the caret where the pointer is, unless words are selected. */
export function placeCaret(document: Document, x: number, y: number): void {
  const selection = document.getSelection();
  if (!selection?.isCollapsed) return;
  const place = document.caretPositionFromPoint(x, y);
  if (place) selection.collapse(place.offsetNode, place.offset);
}
