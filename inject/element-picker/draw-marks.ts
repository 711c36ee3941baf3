export type Marks = ReturnType<typeof drawMarks>;

/** The boxes and labels that the picker lays over its page; the pointer goes through them. Stands alone as text. */
export function drawMarks() {
  const COLOUR = '#2a66fa';
  const make = (id: string, look: string) => {
    const element = document.createElement('div');
    element.id = id;
    element.style.cssText = `all: initial; position: fixed; box-sizing: border-box; pointer-events: none; ${look}`;
    return element;
  };
  const LABEL = `display: none; background: ${COLOUR}; color: #fff; border-radius: 2px; white-space: nowrap;`;
  const overlay = make('iframe-highlight-overlay', 'inset: 0; overflow: hidden; z-index: 999999;');
  const hovered = {
    box: make(
      'iframe-highlight-box',
      `display: none; border: 2px dashed ${COLOUR}; background: ${COLOUR}14; border-radius: 2px; transition: all 0.1s;`,
    ),
    label: make('iframe-tag-label', `${LABEL} font: 11px system-ui; padding: 2px 6px; z-index: 1000001;`),
  };
  const selected = {
    box: make(
      'iframe-selected-box',
      `display: none; border: 2px solid ${COLOUR}; border-radius: 2px; box-shadow: 0 0 8px ${COLOUR}66; z-index: 1000000;`,
    ),
    label: make('iframe-selected-label', `${LABEL} font: 600 11px system-ui; padding: 3px 8px; z-index: 1000002;`),
  };
  overlay.append(hovered.box, selected.box, hovered.label, selected.label);
  document.body.append(overlay);

  const put = ({ box, label }: typeof hovered, element: Element | null) => {
    for (const mark of [box, label]) mark.style.display = element ? 'block' : 'none';
    if (!element) return;
    const { left, top, bottom, width, height } = element.getBoundingClientRect();
    box.style.left = `${left - 2}px`;
    box.style.top = `${top - 2}px`;
    box.style.width = `${width + 4}px`;
    box.style.height = `${height + 4}px`;
    label.textContent = `<${element.tagName.toLowerCase()}>`;
    const farthest = innerWidth - label.offsetWidth;
    label.style.left = `${Math.max(0, left > farthest ? farthest - 5 : left)}px`;
    label.style.top = `${top < 22 ? bottom + 5 : top - 22}px`;
  };

  let selectedElement: Element | null = null;
  const select = (element: Element | null) => {
    selectedElement = element;
    put(selected, element);
  };
  const follow = () => put(selected, selectedElement);
  addEventListener('scroll', follow, { capture: true, passive: true });
  addEventListener('resize', follow);

  return {
    hover: (element: Element | null) => put(hovered, element),
    select,
    setVisible: (isVisible: boolean) => {
      overlay.style.display = isVisible ? 'block' : 'none';
    },
    remove: () => {
      removeEventListener('scroll', follow, { capture: true });
      removeEventListener('resize', follow);
      overlay.remove();
    },
  };
}
