import type { Element } from 'hast';

/** What the user has answered, by the name of the field, in the order of the answers. */
export type Answers = Readonly<Record<string, string | readonly string[]>>;

interface FormField {
  readonly name: string;
  /** The values to choose from, where several may be chosen. */
  readonly options?: readonly string[];
}

/** A line break in a name or value would answer another field. */
export const oneLine = (text?: Element['properties'][string]): string =>
  String(text ?? '')
    .replace(/\s*[\n\r\u2028\u2029]\s*/g, ' ')
    .trim();

const FIELD = /^genui-(?:radio-group|checkbox-group|input|textarea)$/;

const elementsIn = (node: Element): Element[] =>
  node.children.flatMap((child) => (child.type === 'element' ? [child, ...elementsIn(child)] : []));

const textOf = (node: Element): string =>
  node.children
    .map((child) => (child.type === 'text' ? child.value : child.type === 'element' ? textOf(child) : ''))
    .join('');

/** What an option stands for: its value, or without one what it says. */
export const valueOf = (option: Element): string => oneLine(option.properties.value ?? textOf(option));

export function fieldsOf(form: Element): FormField[] {
  return elementsIn(form).flatMap((element) => {
    const name = oneLine(element.properties.name);
    if (!name || !FIELD.test(element.tagName)) return [];
    if (element.tagName !== 'genui-checkbox-group') return [{ name }];
    const options = elementsIn(element).filter(({ tagName }) => tagName === 'genui-checkbox');
    return [{ name, options: options.map(valueOf) }];
  });
}

/** The message that gives the answers; empty without any. */
export function writeAnswers(answers: Answers, fields: readonly FormField[]): string {
  return Object.entries(answers)
    .filter(([name, value]) => fields.some((field) => field.name === name) && value.length > 0)
    .map(([name, value]) => `${name}: ${typeof value === 'string' ? value : value.join(', ')}`)
    .join('\n');
}

/** The answers that a message gives to these fields, if it names one of them. */
export function readAnswers(text: string, fields: readonly FormField[]): Answers | undefined {
  const byLength = fields.toSorted((one, other) => other.name.length - one.name.length);
  const texts = new Map<FormField, string>();
  let current: FormField | undefined;
  for (const line of text.split('\n')) {
    const named = byLength.find(({ name }) => line.startsWith(`${name}:`));
    if (named) texts.set(named, line.slice(named.name.length + 1).trimStart());
    else if (current) texts.set(current, `${texts.get(current)}\n${line}`);
    current = named ?? current;
  }
  if (texts.size === 0) return undefined;
  return Object.fromEntries(
    [...texts].map(([{ name, options }, value]) => [name, options ? split(value, options) : value]),
  );
}

/** An option may hold a comma itself, so the longest that fits is taken. */
function split(text: string, options: readonly string[]): string[] {
  const byLength = options.toSorted((one, other) => other.length - one.length);
  const chosen: string[] = [];
  for (let rest = text; rest;) {
    const option = byLength.find((value) => value && (rest === value || rest.startsWith(`${value}, `)));
    if (!option) return chosen;
    chosen.push(option);
    rest = rest.slice(option.length + 2);
  }
  return chosen;
}
