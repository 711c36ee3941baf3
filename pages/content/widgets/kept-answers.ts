import { draftOwner, entryKey, readEntry, takeLeftEntry, writeEntry } from '#pages/chat/drafts/draft-entries.ts';
import { holdLock } from '#pages/core/hold-lock.ts';
import type { Answers } from './form-answers.ts';

const MOST_KEPT = 50;
/** Half-filled forms: what is out of view for long is drawn anew. */
const typed = new Map<string, Answers>();
const nameOf = (form: string) => `${draftOwner()}/${form}`;

/** Forms have no fields for secrets, but agents ask for them all the same. These are not written down. */
const SECRET =
  /pass(?:word|phrase|code|wd)?\b|\bpwd\b|secret|token|credential|(?:api|access|private)[\s_-]*key|\b(?:pin|cvv|cvc|otp)\b|密码|口令|密钥|令牌|验证码/i;

/** Keeps a half-filled form; with `isForReload` as drafts are kept. */
export function keepAnswers(form: string, answers: Answers, isForReload: boolean): void {
  const name = nameOf(form);
  typed.delete(name);
  typed.set(name, answers);
  const [oldest] = typed.keys();
  if (typed.size > MOST_KEPT && oldest !== undefined) typed.delete(oldest);
  if (!isForReload) return;
  const plain = Object.entries(answers).filter(([field, value]) => !SECRET.test(field) && value.length > 0);
  writeEntry(form, plain.length > 0 ? JSON.stringify(Object.fromEntries(plain)) : '', []);
}

export function forgetAnswers(form: string): void {
  typed.delete(nameOf(form));
  writeEntry(form, '', []);
}

const parse = (text: string | undefined) => (text ? (JSON.parse(text) as Answers) : undefined);

export const keptAnswers = (form: string): Answers | undefined =>
  typed.get(nameOf(form)) ?? parse(readEntry(form)?.text);

/** What was typed there in a tab that is no more. */
export const takeLeftAnswers = async (form: string): Promise<Answers | undefined> =>
  parse((await takeLeftEntry(form))?.text);

/** As long as a form is in view, no other tab takes its answers over. */
export const holdAnswers = (form: string): (() => void) => holdLock(entryKey(form));
