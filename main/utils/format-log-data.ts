import { inspect } from 'node:util';
import { maskField, maskSecrets } from './mask-secrets.ts';

const toJson = (value: object) =>
  JSON.stringify(value, (name, field: unknown) => {
    const text = field instanceof Error ? String(field) : field;
    return typeof text === 'string' ? maskField(name, text) : text;
  });

/** The text of one log entry, without its secrets: a record's `msg` comes first, its other fields follow as JSON. */
export function formatLogData(value: unknown): string {
  if (value instanceof Error) return maskSecrets(value.stack ?? String(value));
  if (typeof value !== 'object' || value === null) return maskSecrets(String(value));
  try {
    if (!('msg' in value)) return toJson(value);
    const { msg, ...fields } = value;
    return formatLogData(msg) + (Object.keys(fields).length > 0 ? ` ${toJson(fields)}` : '');
  } catch {
    // A record that refers to itself has no JSON form.
    return maskSecrets(inspect(value, { breakLength: Infinity }));
  }
}
