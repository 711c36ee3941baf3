import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { isFields, recordsOf, textOf, type Fields } from '#pages/base/read-fields.ts';

/** What a search brought, one list for each question. Nothing if the answer has another form. */
export function readGroups(result: Fields): readonly (readonly Fields[])[] | undefined {
  const groups = [result, result.data].find((list) => Array.isArray(list));
  return groups && recordsOf(groups).map((group) => recordsOf(group.formatted_content));
}

/** What was read on each website, by its address. */
export function readExtractions(result: Fields): readonly (readonly [address: string, text: string])[] {
  const extractions = parseJsonOrObject(result.extraction_results ?? result).data;
  if (!isFields(extractions)) return [];
  return Object.entries(extractions).map(([address, value]) => [address, readExtraction(value)]);
}

function readExtraction(value: unknown): string {
  const record = parseJsonOrObject(value).data;
  const text = (isFields(record) && textOf(record, 'content')) || value;
  if (typeof text !== 'string') return JSON.stringify(text);
  const [, block] = /```json(.*?)```/is.exec(text) ?? [];
  const answer = parseJsonOrObject(block?.trim() ?? text).data;
  const information = isFields(answer) ? answer.extracted_information : undefined;
  if (information === undefined) return text;
  return typeof information === 'string' ? information : JSON.stringify(information);
}
