export interface Segment {
  readonly text: string;
  readonly isUrl: boolean;
}

/** Chinese sentences have no blank behind their punctuation; an address can hold their letters. */
const URL_PATTERN = /https?:\/\/[^\s"'<>，。；：！？、（）【】「」『』《》“”]+/gi;
const OPENING: Readonly<Record<string, string>> = { ')': '(', ']': '[', '}': '{' };

/** Whether the last character belongs to the sentence. A bracket that was opened in the address belongs to that. */
function endsInPunctuation(address: string): boolean {
  const last = address.slice(-1);
  const opening = OPENING[last];
  return opening ? address.split(last).length > address.split(opening).length : /[,;:!?`.]/.test(last);
}

/** Cuts a text into addresses and what stands between them; the punctuation of the sentence stays outside. */
export function splitTextAndUrls(text: string): Segment[] {
  const segments: Segment[] = [];
  let done = 0;
  for (const { 0: match, index } of text.matchAll(URL_PATTERN)) {
    let address = match;
    while (endsInPunctuation(address)) address = address.slice(0, -1);
    segments.push({ text: text.slice(done, index), isUrl: false }, { text: address, isUrl: true });
    done = index + address.length;
  }
  segments.push({ text: text.slice(done), isUrl: false });
  return segments.filter((segment) => segment.text);
}
