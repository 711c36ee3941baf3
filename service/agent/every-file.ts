import { readFile } from 'node:fs/promises';
import { contentTypeOf } from '../storage/content-type.ts';
import { chatObject } from '../store/object-store.ts';
import type { Script } from './scripts.ts';

/** Made by the libraries that agents use: formulas without results, bullets of a symbol font, Chinese without its font. */
const FILES = ['ferries.xlsx', 'guide.docx', 'guide.pdf', 'tides.json', 'ferry.svg', 'evening.webm'];

export const makeEveryFile: Script = async (turn, { objects, storageOrigin }) => {
  await turn.say(turn.inLanguage('Here is a file of each kind.', '以下是每种类型的文件各一个。'));
  const attachments = await Promise.all(
    FILES.map(async (name) => {
      const object = chatObject(turn.chatId, name);
      objects.put(object, await readFile(new URL(`samples/media/${name}`, import.meta.url)), contentTypeOf(name));
      return { file: { file_name: name, file_url: `${storageOrigin()}/${object}` } };
    }),
  );
  turn.deliver(attachments);
};
