/** How wide a text is drawn, in narrow characters: an ideograph counts two. */
export function displayWidth(text: string): number {
  let width = 0;
  for (const character of text) width += /[\u4E00-\u9FA5]/.test(character) ? 2 : 1;
  return width;
}

/** Cuts a text that is wider than the limit; 0 is no limit. */
export function truncateByWidth(text: string, limit = 0): string {
  if (!limit || displayWidth(text) <= limit) return text;
  let width = 0;
  let kept = '';
  for (const character of text) {
    width += displayWidth(character);
    if (width > limit) break;
    kept += character;
  }
  return `${kept}...`;
}
