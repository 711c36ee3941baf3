import { readFile } from 'node:fs/promises';
import type { Script } from './scripts.ts';

const sample = (name: string) => readFile(new URL(`samples/${name}`, import.meta.url), 'utf8');

export const showCards: Script = async (turn) => {
  await turn.say(await sample(turn.inLanguage('cards.en.md', 'cards.zh.md')));
};

/** What is chosen comes back as a message of its own. */
export const askWithForm: Script = async (turn) => {
  await turn.say(await sample(turn.inLanguage('form.en.md', 'form.zh.md')));
};
