const ESCAPES: Readonly<Record<string, string>> = {
  n: '\n',
  t: '\t',
  r: '\r',
  a: '\x07',
  b: '\b',
  e: '\x1B',
  E: '\x1B',
  f: '\f',
  v: '\v',
};

const ESCAPE = /\\(?:x([\da-f]{1,2})|u([\da-f]{1,4})|U([\da-f]{1,8})|0?([0-7]{1,3})|([^]))/gi;

/** The text of `$'…'`, and what `printf` makes of its signs behind a backslash. */
export const readAnsiText = (text: string): string =>
  text.replace(ESCAPE, (_all, x?: string, u?: string, U?: string, octal?: string, sign = '') => {
    const code = x ?? u ?? U;
    if (code) return String.fromCodePoint(Math.min(Number.parseInt(code, 16), 0x10ffff));
    return octal ? String.fromCodePoint(Number.parseInt(octal, 8)) : (ESCAPES[sign] ?? sign);
  });
