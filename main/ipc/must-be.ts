const KINDS = {
  text: (value: unknown) => typeof value === 'string',
  number: (value: unknown) => Number.isFinite(value),
  boolean: (value: unknown) => typeof value === 'boolean',
  record: (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value),
};

function describe(value: unknown): string {
  if (Array.isArray(value)) return 'a list';
  if (value === null || value === undefined) return 'nothing';
  if (typeof value === 'number') return Number.isFinite(value) ? 'a number' : String(value);
  return { string: 'a text', object: 'a record' }[typeof value as string] ?? `a ${typeof value}`;
}

/** Refuses arguments of the wrong kind by name: `mustBe('text', { url })`. */
export function mustBe(kind: keyof typeof KINDS, values: Readonly<Record<string, unknown>>) {
  for (const [name, value] of Object.entries(values)) {
    if (!KINDS[kind](value)) throw new TypeError(`${name} must be a ${kind}, not ${describe(value)}`);
  }
}
