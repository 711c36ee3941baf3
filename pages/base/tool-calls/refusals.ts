import { type TextKey, tIn } from '../translate.ts';

/** What the agent is told when the user has said no. */
export const COMMAND_REFUSED = 'Command is not allowed by user';
export const PATH_REFUSED = 'File path is not allowed by user';

const TEXTS: ReadonlyMap<string, TextKey> = new Map([
  [COMMAND_REFUSED, 'command_refused'],
  [PATH_REFUSED, 'path_refused'],
]);

export const isRefusal = (text: string | undefined): boolean => TEXTS.has(text ?? '');

/** An error of a call as the user reads it: a refusal in the language of the chat, all others as they came. */
export function errorForUser(error: string, language: string): string {
  const key = TEXTS.get(error);
  return key ? tIn(language, key) : error;
}
