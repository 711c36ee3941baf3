import { AppLanguage, getLanguage, isChineseLanguage } from './language.ts';
import type { en } from './texts/en.ts';

export type TextKey = keyof typeof en;

type Value = string | number;
type ValuesOf<Text extends string, Found extends Value[] = []> = Text extends `${string}%s${infer Rest}`
  ? ValuesOf<Rest, [...Found, Value]>
  : Text extends `${string}{{${string}}}${infer Rest}`
    ? ValuesOf<Rest, [...Found, Value]>
    : Found;
/** One value for each placeholder of the text, or none, which leaves the placeholders for the caller to fill. */
type Values<Key extends TextKey> = [] | ValuesOf<(typeof en)[Key]>;

const PLACEHOLDER = /%s|\{\{[a-zA-Z]+\}\}/g;

const tables = new Map<AppLanguage, Readonly<Record<string, string>>>();

/** Makes the texts of a language available. The page waits for its own before it draws, and for those of a chat before it shows it. */
export async function loadTexts(language: string = getLanguage()) {
  const wanted = tableLanguage(language);
  if (tables.has(wanted)) return;
  tables.set(
    wanted,
    wanted === AppLanguage.ZH_HANS ? (await import('./texts/zh.ts')).zh : (await import('./texts/en.ts')).en,
  );
}

export function hasTexts(language: string): boolean {
  return tables.has(tableLanguage(language));
}

/** A text of the interface, in its language. The values fill the placeholders in the order in which they stand. */
export function t<Key extends TextKey>(key: Key, ...values: Values<Key>): string {
  return fill(lookUp(key, getLanguage()), values);
}

/** The same in a given language, for what stands inside a chat and speaks the language of that chat. */
export function tIn<Key extends TextKey>(language: string | undefined, key: Key, ...values: Values<Key>): string {
  return fill(lookUp(key, language || getLanguage()), values);
}

/** For texts of the service that may be keys of ours; any other text comes back as it is. */
export function textOrKey(text: string, language?: string): string {
  return lookUp(text, language || getLanguage());
}

function tableLanguage(code: string): AppLanguage {
  return isChineseLanguage(code) ? AppLanguage.ZH_HANS : AppLanguage.EN;
}

function lookUp(key: string, language: string): string {
  const table = tables.get(tableLanguage(language)) ?? tables.get(tableLanguage(getLanguage()));
  return table && Object.hasOwn(table, key) ? (table[key] ?? key) : key;
}

function fill(text: string, values: readonly Value[]): string {
  if (values.length === 0) return text;
  let next = 0;
  return text.replace(PLACEHOLDER, () => String(values[next++] ?? ''));
}
