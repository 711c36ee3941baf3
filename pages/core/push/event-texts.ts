import type { AgentEvent } from '#contract/records/agent-event.ts';
import { extendText } from '#pages/base/growing-text.ts';
import type { ReadEvent } from './event-reader.ts';
import { keepLatest } from './latest-texts.ts';

/** The long texts of one connection: the page gets what is new, and puts them together. */
export class EventTexts {
  readonly #texts = new Map<string, string>();

  complete({ event, texts }: ReadEvent): AgentEvent {
    for (const { record, field, id, added } of texts) {
      const text = extendText(this.#texts.get(id) ?? '', added);
      keepLatest(this.#texts, id, text);
      record[field] = text;
    }
    return event;
  }
}
