/** For pictures of the page: the agent reads those, too. */
export interface Covering {
  /** What the page shows now, in parts as small as a line or a cell, also in frames of the same site. */
  readonly readTexts: () => string[];
  /** Hides some of these parts, and all editors that the user has typed into. The page still finds their text. */
  readonly cover: (indexes: readonly number[]) => void;
  readonly uncover: () => void;
}

export function defineCovering() {
  const NAME = 'agent-hidden';
  const { plain, documentIn, boxOf, isSecret } = globalThis.agentPage;
  const isField = (element: Element) => /^(input|textarea)$/.test(element.localName);
  const hasOwnText = ({ childNodes }: Element) =>
    [...childNodes].some(({ nodeType, nodeValue }) => nodeType === Node.TEXT_NODE && /\S/.test(nodeValue!));

  function isInView(element: Element) {
    const { left, top, right, bottom } = boxOf(element);
    return right > left && top < innerHeight && bottom > 0 && left < innerWidth && right > 0;
  }

  /** Editors colour the parts of a line. */
  const lineOf = (element: Element): Element =>
    element.localName === 'span' && element.parentElement ? lineOf(element.parentElement) : element;

  function collect(root: Document | ShadowRoot): Element[] {
    return [...root.querySelectorAll('*')].flatMap((element) => {
      const own = plain(element);
      const inner = own.shadowRoot ?? documentIn(element);
      const parts = inner ? collect(inner) : [];
      return isField(element) || hasOwnText(own) ? [lineOf(element), ...parts] : parts;
    });
  }

  let parts: readonly Element[] = [];
  function readTexts() {
    parts = [...new Set(collect(document))].filter(isInView);
    return parts.map((part) => (isField(part) ? (part as HTMLInputElement).value : part.textContent));
  }

  let undo: (() => void)[] = [];
  function uncover() {
    for (const one of undo) one();
    undo = [];
  }

  function coverField({ style }: HTMLElement) {
    if (style.getPropertyValue('-webkit-text-security')) return;
    style.setProperty('-webkit-text-security', 'disc');
    undo.push(() => style.removeProperty('-webkit-text-security'));
  }

  /** Nothing of the page itself changes, so no editor mends it, and none saves dots. */
  function coverTexts(page: Document, hidden: readonly Element[]) {
    const { CSS: styles, Highlight: Marks, CSSStyleSheet: Sheet } = page.defaultView as unknown as typeof globalThis;
    const ranges = hidden.map((part) => {
      const range = page.createRange();
      range.selectNodeContents(part);
      return range;
    });
    const sheet = new Sheet();
    sheet.replaceSync(`::highlight(${NAME}) { color: transparent; background: gray }`);
    styles.highlights.set(NAME, new Marks(...ranges));
    page.adoptedStyleSheets.push(sheet);
    undo.push(() => {
      styles.highlights.delete(NAME);
      page.adoptedStyleSheets = page.adoptedStyleSheets.filter((one) => one !== sheet);
    });
  }

  function cover(indexes: readonly number[]) {
    uncover();
    const chosen = new Set(indexes);
    const hidden = parts.filter((part, index) => chosen.has(index) || isSecret(part));
    for (const field of hidden.filter(isField)) coverField(field as HTMLElement);
    const texts = Map.groupBy(
      hidden.filter((part) => !isField(part)),
      ({ ownerDocument }) => ownerDocument,
    );
    for (const [page, some] of texts) coverTexts(page, some);
  }

  globalThis.agentPage = { ...globalThis.agentPage, readTexts, cover, uncover };
}
