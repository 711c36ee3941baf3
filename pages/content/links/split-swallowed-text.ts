interface LinkPart {
  readonly text: string;
  /** Where the part leads to; plain text has none. */
  readonly address?: string;
}

const SWALLOWED = /\b((?:https?:\/\/|www\.)[\0-\xff]+)([^\0-\xff][^]*)$/i;
const NEXT_ADDRESS = /(https?:\/\/[^\s\u4e00-\u9fff\uff00-\uffef)]+)/;
const TRAILING = /[)）,，。.;；]+$/;

/** Takes a link text apart that runs from an address straight into Chinese; an empty list when it does not. */
export function splitSwallowedText(text: string): readonly LinkPart[] {
  const [, head = '', rest = ''] = SWALLOWED.exec(text) ?? [];
  if (!head) return [];
  const others = rest.split(NEXT_ADDRESS).filter(Boolean);
  return [head, ...others].flatMap((part, index) =>
    index === 0 || NEXT_ADDRESS.test(part) ? addressParts(part) : [{ text: part }],
  );
}

function addressParts(text: string): readonly LinkPart[] {
  const end = TRAILING.exec(text)?.[0] ?? '';
  const address = end ? text.slice(0, -end.length) : text;
  const link = { text: address, address: encodeURI(/^http/i.test(address) ? address : `http://${address}`) };
  return end ? [link, { text: end }] : [link];
}
