import type { SlideElementStyles } from '#contract/frames/slide-editor.ts';

// The browser reports styles as texts; the controls want numbers and choices.

export type ShownStyles = Partial<SlideElementStyles>;

export const leadingNumber = (text: string | undefined, otherwise = 0): number => {
  const value = Number.parseFloat(text ?? '');
  return Number.isNaN(value) ? otherwise : value;
};

/** As a multiple of the letters' height. */
export function lineHeightOf({ lineHeight = 'normal', fontSize }: ShownStyles): number {
  const size = leadingNumber(fontSize);
  if (lineHeight.endsWith('px') && size > 0) return leadingNumber(lineHeight) / size;
  return leadingNumber(lineHeight, 1.2);
}

export const isBold = ({ fontWeight }: ShownStyles): boolean => fontWeight === 'bold' || fontWeight === '700';

export const hasLine =
  (line: 'underline' | 'line-through') =>
  ({ textDecoration }: ShownStyles): boolean =>
    textDecoration?.includes(line) ?? false;

export const backgroundOf = ({ backgroundColor: color }: ShownStyles): string =>
  !color || color === 'transparent' || color === 'rgba(0, 0, 0, 0)' ? '#ffffff' : color;
