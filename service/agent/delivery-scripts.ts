import { readFile } from 'node:fs/promises';
import { contentTypeOf } from '../storage/content-type.ts';
import { chatObject } from '../store/object-store.ts';
import { harbourSite } from './harbour-site.ts';
import { melody } from './melody.ts';
import type { Script } from './scripts.ts';
import { deliver, publish } from './website-scripts.ts';

const sample = (name: string) => readFile(new URL(`samples/${name}`, import.meta.url));

const block = (paths: readonly string[]) =>
  ['<deliver-assets>', ...paths.map((path) => `<path>${path}</path>`), '</deliver-assets>'].join('\n');

/** Results of each kind, as a task hands them over that has no folder on the user's machine. */
export const bringEverything: Script = async (turn, tools) => {
  const words = (...texts: [string, string]) => turn.inLanguage(...texts);
  await turn.say(words('I will look around the harbour first.', '我先去港口看看。'));
  const report = words('reports/weekend-plan.md', 'reports/周末计划.md');
  const files: Readonly<Record<string, Uint8Array>> = {
    [report]: await sample(words('report.en.md', 'report.zh.md')),
    'pictures/morning.svg': await sample('media/morning.svg'),
    'pictures/evening.svg': await sample('media/evening.svg'),
    'music/harbour.wav': melody(),
    'music/ferry.wav': melody(),
    'films/evening.webm': await sample('media/evening.webm'),
    'data/tides.json': await sample('media/tides.json'),
  };
  for (const [name, content] of Object.entries(files)) {
    tools.objects.put(chatObject(turn.chatId, name), content, contentTypeOf(name));
  }
  const site = publish(turn, tools, 'harbour-site', await harbourSite(words));
  const named = (folder: string) =>
    Object.keys(files)
      .filter((name) => name.startsWith(folder))
      .map((name) => `/workspace/${name}`);
  const answer = [
    words('The weekend is planned. This is the view from the pier:', '周末计划好了。这是码头的景色：'),
    `![${words('The harbour in the morning', '清晨的港口')}](/workspace/pictures/morning.svg)`,
    words('The tides are in', '潮汐数据见') + ' <filepath>data/tides.json</filepath>',
    ...['reports/', 'pictures/', 'music/', 'films/'].map((folder) => block(named(folder))),
    block([site]),
  ];
  await turn.say(answer.join('\n\n'));
  deliver(turn);
};
