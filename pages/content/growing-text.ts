/** Characters after which a piece of text is settled at the next line break, or without one at the second length. */
const PIECE = 2000;
const LONGEST_PIECE = 8000;
const LINE_LENGTH = 80;

/** Plain text in an element. Pieces that have settled are never touched again; those out of view are not laid out. */
export class GrowingText {
  readonly #place: HTMLElement;
  #text = '';
  /** The last piece, which still grows. */
  #open = new Text();

  constructor(place: HTMLElement) {
    this.#place = place;
    place.replaceChildren(this.#open);
  }

  show(text: string): void {
    const isMore = text.startsWith(this.#text);
    if (!isMore) this.#place.replaceChildren((this.#open = new Text()));
    this.#add(isMore ? text.slice(this.#text.length) : text);
    this.#text = text;
  }

  #add(more: string): void {
    let rest = this.#open.data + more;
    const pieces: HTMLElement[] = [];
    for (let end = endOfPiece(rest); end > 0; end = endOfPiece(rest)) {
      pieces.push(settledPiece(rest.slice(0, end)));
      rest = rest.slice(end);
    }
    this.#open.before(...pieces);
    if (rest !== this.#open.data) this.#open.data = rest;
  }
}

/** Where the first piece of a text ends; 0 while it still grows. */
function endOfPiece(text: string): number {
  if (text.length <= PIECE) return 0;
  const line = text.slice(PIECE, LONGEST_PIECE).indexOf('\n') + 1;
  if (line > 0) return PIECE + line;
  if (text.length <= LONGEST_PIECE) return 0;
  // No half characters.
  return /[\uD800-\uDBFF]/.test(text.charAt(LONGEST_PIECE - 1)) ? LONGEST_PIECE - 1 : LONGEST_PIECE;
}

function settledPiece(text: string): HTMLElement {
  const piece = document.createElement('span');
  piece.className = text.endsWith('\n') ? 'settled-text' : 'settled-text within-line';
  piece.textContent = text;
  let lines = 0;
  for (let start = 0; start < text.length; lines += 1) {
    const end = text.indexOf('\n', start) + 1 || text.length;
    lines += Math.floor((end - start) / LINE_LENGTH);
    start = end;
  }
  piece.style.containIntrinsicBlockSize = `auto ${lines}lh`;
  return piece;
}
