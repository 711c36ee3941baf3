import { draftOwner, entryKey, readEntry, takeLeftEntry, writeEntry } from '#pages/chat/drafts/draft-entries.ts';
import { holdLock } from '#pages/core/hold-lock.ts';
import type { Answers } from './form-answers.ts';

const MOST_KEPT = 50;
/** Half-filled forms: what is out of view for long is drawn anew. */
const typed = new Map<string, Answers>();
const nameOf = (form: string) => `${draftOwner()}/${form}`;

/** Forms have no fields for secrets, but agents ask for them all the same. These are not written down. */
const SECRET =
  /passw|pass[\s_-]*(?:code|phrase|key)|secret|token|credential|(?:api|access|private)[\s_-]*key|(?<![a-z])(?:pass|pwd|pin|cvv|cvc|otp)(?![a-z])|密码|口令|密钥|令牌|验证码/i;
/** Agents call their fields "Password", `db_password` and `passwordAgain`. */
const isSecret = (field: string) => SECRET.test(field.replace(/(?<=[a-z\d])(?=[A-Z])/g, ' '));

/** Keeps a half-filled form; with `isForReload` as drafts are kept. */
export function keepAnswers(form: string, answers: Answers, isForReload: boolean): void {
  const name = nameOf(form);
  typed.delete(name);
  typed.set(name, answers);
  const [oldest] = typed.keys();
  if (typed.size > MOST_KEPT && oldest !== undefined) typed.delete(oldest);
  if (!isForReload) return;
  const plain = Object.entries(answers).filter(([field, value]) => !isSecret(field) && value.length > 0);
  writeEntry(form, plain.length > 0 ? JSON.stringify(Object.fromEntries(plain)) : '', []);
}

export function forgetAnswers(form: string): void {
  typed.delete(nameOf(form));
  writeEntry(form, '', []);
}

const parse = (text: string | undefined) => (text ? (JSON.parse(text) as Answers) : undefined);

export const keptAnswers = (form: string): Answers | undefined =>
  typed.get(nameOf(form)) ?? parse(readEntry(form)?.text);

/** What was typed there in a tab that is no more. It is kept at once: the form can be out of view again. */
export async function takeLeftAnswers(form: string): Promise<Answers | undefined> {
  const left = parse((await takeLeftEntry(form))?.text);
  if (left) keepAnswers(form, { ...left, ...keptAnswers(form) }, true);
  return left;
}

/** As long as a form is in view, no other tab takes its answers over. */
export const holdAnswers = (form: string): (() => void) => holdLock(entryKey(form));
