const DECLARATION = /(?:[^;"'(]|"[^"]*"|'[^']*'|\([^)]*\))+/g;

/**
 * Sets properties in the text of an element's style, above all rules of the slide. The rest stays as it is written: the
 * browser would drop what it doesn't know. Answers `false` to values that mean nothing.
 */
export function setStyle(
  element: Element,
  values: Readonly<Record<string, string>>,
  from = element.getAttribute('style') ?? '',
): boolean {
  const wanted = Object.entries(values);
  if (!wanted.every(([name, value]) => CSS.supports(name, value))) return false;
  const others = (from.match(DECLARATION) ?? []).filter((declaration) => {
    const [name = ''] = declaration.split(':');
    return name.trim() && !(name.trim().toLowerCase() in values);
  });
  const style = [...others, ...wanted.map(([name, value]) => ` ${name}: ${value} !important`)];
  element.setAttribute('style', style.join(';').trim());
  return true;
}

/** Gives an element back the text of its style. */
export function resetStyle(element: Element, style: string | null): void {
  if (style === null) element.removeAttribute('style');
  else element.setAttribute('style', style);
}
