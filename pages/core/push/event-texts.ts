import type { AgentEvent } from '#contract/records/agent-event.ts';
import type { ReadEvent } from './event-reader.ts';
import { keepLatest } from './latest-texts.ts';

interface KnownText {
  readonly text: string;
  /** What came last, for those who read along. */
  readonly end: string;
}

/** Enough for a reader that looks once in a while; short enough to be copied with each chunk. */
const END_LENGTH = 16_000;

/** The long texts of one connection: the page gets what is new, and puts them together. */
export class EventTexts {
  readonly #known = new Map<string, KnownText>();

  complete({ event, texts }: ReadEvent): AgentEvent {
    for (const { record, field, id, added } of texts) {
      const before = this.#known.get(id) ?? { text: '', end: '' };
      const text = before.text + added;
      const latest = before.end + added;
      const end = latest.length > 2 * END_LENGTH ? latest.slice(-END_LENGTH) : latest;
      keepLatest(this.#known, id, { text, end });
      record[field] = text;
      if (field === 'tool_call_args') record.args_growth = { id, end };
    }
    return event;
  }
}
