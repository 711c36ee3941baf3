import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import type { Element } from 'hast';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { useMessageAround } from '../markdown/message-context.ts';
import { type Answers, fieldsOf, readAnswers, writeAnswers } from './form-answers.ts';

const NOTHING: Answers = {};
const MOST_KEPT = 50;
/** Half-filled forms: what is out of view for long is drawn anew. */
const typed = new Map<string, Answers>();

function keep(form: string, answers: Answers): void {
  typed.delete(form);
  typed.set(form, answers);
  const [oldest] = typed.keys();
  if (typed.size > MOST_KEPT && oldest !== undefined) typed.delete(oldest);
}

const neverChanges = () => () => {};

/** The answers of a form: those that stand in the chat, else those that the user is giving. */
export function useFormAnswers(node: Element | undefined) {
  const { forms, chatId } = useChatSurroundings();
  const { msgId, isFinished } = useMessageAround();
  const fields = useMemo(() => (node ? fieldsOf(node) : []), [node]);
  const sent = useSyncExternalStore(forms?.subscribe ?? neverChanges, () =>
    msgId === undefined ? undefined : forms?.findAnswer(msgId, (text) => readAnswers(text, fields) !== undefined),
  );
  // A message can have several.
  const form = JSON.stringify([msgId, ...fields.map(({ name }) => name)]);
  const [given, setGiven] = useState(() => typed.get(form) ?? NOTHING);
  useEffect(() => {
    if (msgId !== undefined && given !== NOTHING) keep(form, given);
  }, [msgId, form, given]);

  const answer = (name: string, value: Answers[string]) => setGiven((last) => ({ ...last, [name]: value }));
  const text = sent ?? writeAnswers(given, fields);
  return {
    answers: (sent !== undefined && readAnswers(sent, fields)) || given,
    answer,
    /** What goes out, or has gone. */
    text,
    isLocked: !forms || sent !== undefined,
    submit: forms && chatId && isFinished && text && sent === undefined ? () => forms.send(chatId, text) : undefined,
  };
}
