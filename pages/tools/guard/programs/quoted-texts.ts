/** As `nameTexts` writes texts, whatever quotes they had. */
export const TEXT = String.raw`"(?:\\.|[^"\\])*"`;

export const unquote = (text: string): string =>
  text
    .replace(/^("""|'''|["'`])(.*)\1$/s, '$2')
    .replace(/\\(?:x([\da-f]{2})|([^]))/gi, (_all, code?: string, sign = '') =>
      code ? String.fromCodePoint(Number.parseInt(code, 16)) : ({ n: '\n', t: '\t', '\n': '' }[sign as string] ?? sign),
    );

/** The texts in a piece of code that `nameTexts` has written. */
export const readTexts = (code = ''): string[] => (code.match(new RegExp(TEXT, 'g')) ?? []).map(unquote);
