/** Light enough to be seen on paper, dark enough to be read. */
const LIGHTEST = 0.55;

/** Links keep their colour, but on white paper many a blue is too light to read. */
export function darkenLinks(page: ParentNode): void {
  const texts = [...page.querySelectorAll<HTMLElement>('a, a *')].filter(
    (text) => !text.closest('[style*="background"]'),
  );
  const colours = texts.map((text) => getComputedStyle(text).color);
  texts.forEach((text, index) => {
    text.style.color = `oklch(from ${colours[index]} min(l, ${LIGHTEST}) c h)`;
  });
}
