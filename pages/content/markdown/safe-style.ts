/** Functions that only compute. All others could load something, or will one day. */
const HARMLESS =
  /^(?:rgba?|hsla?|hwb|lab|lch|oklab|oklch|color|color-mix|light-dark|var|calc|min|max|clamp|(?:repeating-)?(?:linear|radial|conic)-gradient|(?:translate|scale|rotate|skew)(?:[xyz]|3d)?|matrix(?:3d)?|perspective|repeat|minmax|fit-content|cubic-bezier|steps|blur|brightness|contrast|grayscale|opacity|saturate|sepia|drop-shadow)?$/;

/** The declarations of a style attribute without those that can load something, however they are written. */
export function safeStyle(style: string): string {
  return declarations(style)
    .filter((declaration) => {
      const plain = withoutEscapes(declaration).toLowerCase();
      // A custom property would carry its text into a harmless-looking "var()".
      if (/^\s*--/.test(plain) || plain.includes('/*')) return false;
      return [...plain.matchAll(/([-\w]*)\(/g)].every(([, name = '']) => HARMLESS.test(name));
    })
    .join(';');
}

/** Splits at every semicolon: one inside a text or brackets leaves two halves that browsers ignore. */
function declarations(style: string): string[] {
  return style.split(';').filter((declaration) => declaration.trim());
}

function withoutEscapes(css: string): string {
  return css.replace(/\\(?:([\da-f]{1,6})\s?|(.))/gi, (_all, code?: string, sign?: string) =>
    code ? String.fromCodePoint(Math.min(Number.parseInt(code, 16), 0x10ffff)) : (sign ?? ''),
  );
}
