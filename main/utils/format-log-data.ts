import { inspect } from 'node:util';

const toJson = (value: object) =>
  JSON.stringify(value, (_key, field: unknown) => (field instanceof Error ? String(field) : field));

/** The text of one log entry: a record's `msg` comes first, its other fields follow as JSON. */
export function formatLogData(value: unknown): string {
  if (value instanceof Error) return value.stack ?? String(value);
  if (typeof value !== 'object' || value === null) return String(value);
  try {
    if (!('msg' in value)) return toJson(value);
    const { msg, ...fields } = value;
    return formatLogData(msg) + (Object.keys(fields).length > 0 ? ` ${toJson(fields)}` : '');
  } catch {
    // A record that refers to itself has no JSON form.
    return inspect(value, { breakLength: Infinity });
  }
}
