export type Rgba = { readonly r: number; readonly g: number; readonly b: number; readonly a: number };

/** Reads Electron's forms: `#RGB`, `#ARGB`, `#RRGGBB` and `#AARRGGBB`. Anything else is white. */
export function parseColor(text: string): Rgba {
  const hex = text.match(/^#([0-9a-f]{3,8})$/i)?.[1];
  if (!hex || hex.length === 5 || hex.length === 7) return { r: 255, g: 255, b: 255, a: 1 };
  const digits = hex.length < 6 ? hex.replace(/./g, '$&$&') : hex;
  const [a, r, g, b] = digits
    .padStart(8, 'f')
    .match(/../g)!
    .map((byte) => parseInt(byte, 16)) as [number, number, number, number];
  return { r, g, b, a: a / 255 };
}

export function toCss({ r, g, b, a }: Rgba) {
  return `rgb(${r} ${g} ${b} / ${a})`;
}
