import { type AgentEvent, AgentEventType } from '#contract/records/agent-event.ts';
import { dropNulls } from '#pages/base/read-fields.ts';
import { keepLatest } from './latest-texts.ts';

/** An event whose long texts are still empty, and what the page puts there. */
export interface ReadEvent {
  readonly event: AgentEvent;
  readonly texts: readonly TextPart[];
}

interface TextPlace {
  /** The record within the event that has the text. */
  readonly record: Record<string, unknown>;
  readonly field: string;
}

export interface TextPart extends TextPlace {
  /** The same for as long as the text only grows. */
  readonly id: string;
  /** What is new; under a new id the whole text. */
  readonly added: string;
}

interface FoundText {
  /** A text of an earlier event with which this one begins. */
  readonly known?: string;
  /** Places of its first byte, of the first new one, and behind its last. */
  readonly start: number;
  readonly added: number;
  readonly end: number;
}

/** From this many bytes on a text is worth remembering. */
const LONG = 4096;
const QUOTE = 0x22;
const BACKSLASH = 0x5c;

// A text may begin with the sign that stands at the beginning of some files.
const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

/**
 * Reads the events of one connection. An answer that grows comes whole with each of its fifty chunks a second: what was
 * there before is only compared, and no more than the rest is decoded, parsed and handed on.
 */
export class EventReader {
  /** The latest long texts, as the bytes that stood for them. */
  readonly #known = new Map<string, Uint8Array>();
  /** Stands for long texts in the JSON that is parsed without them. */
  readonly #placeholder = `text ${crypto.randomUUID()} `;

  /**
   * Gives nothing for a chunk of a chat that nobody follows: the next one, or the complete message, says it all again.
   * Throws when the bytes are no JSON.
   */
  read(payload: Uint8Array, isFollowed: (chatId: number | undefined) => boolean): ReadEvent | undefined {
    const found = payload.length > LONG ? this.#findTexts(payload) : [];
    const { event, places } = this.#parseWithout(payload, found);
    if (event.type === AgentEventType.AgentMessageChunk && !isFollowed(event.chat_id)) return undefined;
    // A name as long as a text: nothing that is worth more than being read as it stands.
    if (places.length < found.length) return { event: parseEvent(decoder.decode(payload)), texts: [] };

    const texts = found.map(({ known, added, end }, index) => ({
      ...(places[index] as TextPlace),
      id: known ?? crypto.randomUUID(),
      added: JSON.parse(`"${decoder.decode(payload.subarray(added, end))}"`) as string,
    }));
    found.forEach(({ start, end }, index) => {
      keepLatest(this.#known, texts[index]?.id ?? '', payload.subarray(start, end));
    });
    return { event, texts };
  }

  #findTexts(payload: Uint8Array): FoundText[] {
    const found: FoundText[] = [];
    const free = new Map(this.#known);
    for (let start = afterQuote(payload, 0); start > 0;) {
      const known = longestAt(free, payload, start);
      const added = start + (free.get(known ?? '')?.length ?? 0);
      const end = endOfText(payload, added);
      if (end - start > LONG) {
        found.push({ known, start, added, end });
        free.delete(known ?? '');
      }
      start = afterQuote(payload, end + 1);
    }
    return found;
  }

  #parseWithout(payload: Uint8Array, found: readonly FoundText[]): { event: AgentEvent; places: TextPlace[] } {
    const placeholder = this.#placeholder;
    const places: TextPlace[] = [];
    let json = '';
    let copied = 0;
    for (const [index, { start, end }] of found.entries()) {
      json += `${decoder.decode(payload.subarray(copied, start))}${placeholder}${index}`;
      copied = end;
    }
    json += decoder.decode(payload.subarray(copied));
    if (found.length === 0) return { event: parseEvent(json), places };

    const event = parseEvent(json, function (this: Record<string, unknown>, field, value) {
      if (typeof value !== 'string' || !value.startsWith(placeholder)) return value;
      places[Number(value.slice(placeholder.length))] = { record: this, field };
      return '';
    });
    return { event, places: places.filter(Boolean) };
  }
}

function parseEvent(json: string, revive?: (field: string, value: unknown) => unknown): AgentEvent {
  const event = JSON.parse(json, revive) as AgentEvent;
  dropNulls(event);
  return event;
}

/** Two answers can begin alike. */
function longestAt(texts: ReadonlyMap<string, Uint8Array>, payload: Uint8Array, start: number): string | undefined {
  let [longest, length]: [string | undefined, number] = [undefined, 0];
  for (const [id, written] of texts)
    if (written.length > length && holdsAt(payload, start, written)) [longest, length] = [id, written.length];
  return longest;
}

/** The place behind the next quotation mark; 0 without one. */
const afterQuote = (bytes: Uint8Array, from: number) => bytes.indexOf(QUOTE, from) + 1;

/** The place of the quotation mark that ends a text. */
function endOfText(bytes: Uint8Array, from: number): number {
  for (let end = bytes.indexOf(QUOTE, from); end >= 0; end = bytes.indexOf(QUOTE, end + 1)) {
    let first = end;
    while (first > from && bytes[first - 1] === BACKSLASH) first -= 1;
    if ((end - first) % 2 === 0) return end;
  }
  return bytes.length;
}

const viewOf = ({ buffer, byteOffset, length }: Uint8Array) => new DataView(buffer, byteOffset, length);

/** Whether these bytes stand at that place. Four at a time, as it is done for the whole answer with every chunk. */
function holdsAt(bytes: Uint8Array, place: number, wanted: Uint8Array): boolean {
  if (place + wanted.length > bytes.length) return false;
  const [here, there] = [viewOf(bytes), viewOf(wanted)];
  let at = 0;
  for (; at + 4 <= wanted.length; at += 4) if (here.getInt32(place + at) !== there.getInt32(at)) return false;
  for (; at < wanted.length; at += 1) if (bytes[place + at] !== wanted[at]) return false;
  return true;
}
