import type { Fields } from './read-fields.ts';

export interface ParsedField {
  /** Whether `data` is structured; otherwise it is the input. */
  readonly isObject: boolean;
  readonly data: unknown;
  readonly original: unknown;
}

/** Reads a field that holds a record or its JSON text. A number or a word is no record, though it may be valid JSON. */
export function parseJsonOrObject(value: unknown): ParsedField {
  if (typeof value !== 'string') return { isObject: true, data: value, original: value };
  try {
    const data: unknown = JSON.parse(value);
    if (typeof data === 'object' && data !== null) return { isObject: true, data, original: value };
  } catch {
    // Plain text, which many tools answer.
  }
  return { isObject: false, data: value, original: value };
}

/** The record that a JSON text holds; an empty one where it holds none. */
export function recordIn(text: string | undefined): Fields {
  const { isObject, data } = parseJsonOrObject(text || '{}');
  return isObject ? (data as Fields) : {};
}
