import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import type { Element } from 'hast';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { useMessageAround } from '../markdown/message-context.ts';
import { type Answers, fieldsOf, readAnswers, writeAnswers } from './form-answers.ts';
import { forgetAnswers, holdAnswers, keepAnswers, keptAnswers, takeLeftAnswers } from './kept-answers.ts';

const NOTHING: Answers = {};
/** Forms whose answers the service doesn't have yet. */
const onTheirWay = new Set<string>();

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
  const form = `form/${chatId}/${msgId}/${JSON.stringify(fields.map(({ name }) => name))}`;
  const isOpen = msgId !== undefined && forms !== undefined;
  const [given, setGiven] = useState(() => (isOpen && keptAnswers(form)) || NOTHING);
  const isSettled = sent !== undefined && !onTheirWay.has(form);
  useEffect(() => {
    // As long as the message grows, its form has other names.
    if (!isOpen || !isFinished) return undefined;
    if (isSettled) {
      forgetAnswers(form);
      return undefined;
    }
    void takeLeftAnswers(form).then((left) => left && setGiven((now) => ({ ...left, ...now })));
    return holdAnswers(form);
  }, [isOpen, isFinished, isSettled, form]);
  useEffect(() => {
    if (isOpen && !isSettled && given !== NOTHING) keepAnswers(form, given, isFinished);
  }, [isOpen, isFinished, isSettled, form, given]);

  const answer = (name: string, value: Answers[string]) => setGiven((last) => ({ ...last, [name]: value }));
  /** Until the service has them, the answers stay here, too. */
  const send = async (chat: number, answers: string) => {
    onTheirWay.add(form);
    if (await forms?.send(chat, answers)) forgetAnswers(form);
    onTheirWay.delete(form);
  };
  const text = sent ?? writeAnswers(given, fields);
  return {
    answers: (sent !== undefined && readAnswers(sent, fields)) || given,
    answer,
    /** What goes out, or has gone. */
    text,
    isLocked: !forms || sent !== undefined,
    submit: forms && chatId && isFinished && text && sent === undefined ? () => void send(chatId, text) : undefined,
  };
}
