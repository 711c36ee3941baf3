import type { PickedElement } from '#contract/frames/picked-element.ts';

/** What the picker tells about an element of its page. Stands alone as text. */
export function describeElement(element: Element): PickedElement {
  const MAX_TEXT = 50;
  const isPassword = element instanceof HTMLInputElement && element.type === 'password';

  const getElementSelector = (): string => {
    const segments: string[] = [];
    let current = element;
    while (current !== document.documentElement && current.parentElement) {
      const id = current.getAttribute('id');
      const unique = id && `#${CSS.escape(id)}`;
      if (unique && document.querySelectorAll(unique).length === 1) return [unique, ...segments].join(' > ');
      const className = [...current.classList].find((name) => !name.startsWith('js-'));
      const position = [...current.parentElement.children].indexOf(current) + 1;
      const tag = `${current.tagName.toLowerCase()}${className ? `.${CSS.escape(className)}` : ''}`;
      segments.unshift(`${tag}:nth-child(${position})`);
      current = current.parentElement;
    }
    return ['html', ...segments].join(' > ');
  };

  const getElementText = (): string => {
    if (element instanceof HTMLInputElement || element instanceof HTMLTextAreaElement) {
      return (!isPassword && element.value) || element.placeholder;
    }
    const text = (element.textContent ?? '').trim();
    return text.length > MAX_TEXT ? `${text.slice(0, MAX_TEXT)}...` : text;
  };

  // Some pages also write into the attribute what is typed.
  const getElementAttributes = (): Record<string, string> =>
    Object.fromEntries(
      [...element.attributes]
        .filter(({ name }) => !(isPassword && name === 'value'))
        .map(({ name, value }) => [name, value]),
    );

  const { left, top, right, bottom, width, height, x, y } = element.getBoundingClientRect();
  return {
    tagName: element.tagName.toLowerCase(),
    rect: { left, top, right, bottom, width, height, x, y },
    selector: getElementSelector(),
    text: getElementText(),
    attributes: getElementAttributes(),
    url: location.href,
    path: location.pathname,
    timestamp: Date.now(),
  };
}
