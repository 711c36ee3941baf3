/** A record that came from outside: nobody promised which fields it has, and of what kind. */
export type Fields = Readonly<Record<string, unknown>>;

export const isFields = (value: unknown): value is Fields => typeof value === 'object' && value !== null;

/** The first of these fields that holds a text; empty if none does. */
export function textOf(record: Fields, ...names: readonly string[]): string {
  for (const name of names) {
    const value = record[name];
    if (typeof value === 'string' && value) return value;
  }
  return '';
}

/** The records of a list; empty for anything else. */
export const recordsOf = (list: unknown): readonly Fields[] => (Array.isArray(list) ? list.filter(isFields) : []);

/**
 * Takes away every field without a value, also in the records within. Like a field that is missing it then lets the
 * defaults count: many a service writes null for an empty list.
 */
export function dropNulls(record: unknown): void {
  if (!isFields(record)) return;
  for (const name of Object.keys(record)) {
    if (record[name] !== null) dropNulls(record[name]);
    else if (!Array.isArray(record)) delete (record as Record<string, unknown>)[name];
  }
}
