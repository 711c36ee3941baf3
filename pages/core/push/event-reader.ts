import type { AgentEvent } from '#contract/records/agent-event.ts';

/** A text of an earlier event, and the bytes that stood for it. */
interface KnownText {
  readonly written: Uint8Array;
  readonly text: string;
}

/** From this many bytes on a text is worth remembering. */
const LONG = 4096;
/** Answers that grow at the same time, each perhaps with its reasoning. */
const MOST_KNOWN = 4;
const QUOTE = 0x22;
const BACKSLASH = 0x5c;

// A text may begin with the sign that stands at the beginning of some files.
const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

/**
 * Reads the events of frames. An answer that grows comes whole with each of its fifty chunks a second: what was there
 * before is only compared, and no more than the rest is decoded and parsed.
 */
export class EventReader {
  #known: readonly KnownText[] = [];
  /** Stands for long texts in the JSON that is parsed without them. */
  readonly #placeholder = `text ${crypto.randomUUID()} `;

  /** Throws when the bytes are no JSON. */
  read(payload: Uint8Array): AgentEvent {
    const found: KnownText[] = [];
    let json = '';
    let copied = 0;
    for (let start = afterQuote(payload, 0); start > 0 && payload.length > LONG;) {
      const known = this.#longestAt(payload, start);
      const added = start + (known?.written.length ?? 0);
      const end = endOfText(payload, added);
      if (end - start > LONG) {
        json += `${decoder.decode(payload.subarray(copied, start))}${this.#placeholder}${found.length}`;
        copied = end;
        const rest = JSON.parse(`"${decoder.decode(payload.subarray(added, end))}"`) as string;
        found.push({ written: payload.subarray(start, end), text: (known?.text ?? '') + rest });
        this.#known = this.#known.filter((other) => other !== known);
      }
      start = afterQuote(payload, end + 1);
    }
    json += decoder.decode(payload.subarray(copied));
    if (found.length === 0) return JSON.parse(json) as AgentEvent;

    this.#known = [...found, ...this.#known].slice(0, MOST_KNOWN);
    return JSON.parse(json, (_name, value: unknown) =>
      typeof value === 'string' && value.startsWith(this.#placeholder)
        ? found[Number(value.slice(this.#placeholder.length))]?.text
        : value,
    ) as AgentEvent;
  }

  /** Two answers can begin alike. */
  #longestAt(payload: Uint8Array, start: number): KnownText | undefined {
    return this.#known
      .filter(({ written }) => holdsAt(payload, start, written))
      .toSorted((one, other) => other.written.length - one.written.length)[0];
  }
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
