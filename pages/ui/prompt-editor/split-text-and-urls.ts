export interface Segment {
  readonly text: string;
  readonly isUrl: boolean;
}

const URL_PATTERN = /https?:\/\/[^\s"'<>]+/gi;
const TRAILING_PUNCTUATION = /[,;:!?)\]}>'"`.。，；：！？）】」』]+$/;
/** "…/report.pdf." ends a sentence as often as it belongs to the name; the address is kept whole. */
const ENDS_IN_FILE_NAME = /\.\w+$/;

function endOfUrl(match: string): number {
  const end = match.search(TRAILING_PUNCTUATION);
  if (end < 0) return match.length;
  const isFullStop = match.slice(end) === '.';
  return isFullStop && ENDS_IN_FILE_NAME.test(match.slice(0, end)) ? match.length : end;
}

/** Cuts a text into addresses and what stands between them; the punctuation of the sentence stays outside. */
export function splitTextAndUrls(text: string): Segment[] {
  const segments: Segment[] = [];
  let done = 0;
  for (const { 0: match, index } of text.matchAll(URL_PATTERN)) {
    const end = index + endOfUrl(match);
    segments.push({ text: text.slice(done, index), isUrl: false }, { text: text.slice(index, end), isUrl: true });
    done = end;
  }
  segments.push({ text: text.slice(done), isUrl: false });
  return segments.filter((segment) => segment.text);
}
