import type { TextKey } from '#pages/base/translate.ts';
import { t } from '#pages/base/translate.ts';
import type { Question } from '../permissions/question.ts';
import { commandIn } from './allowed-commands.ts';
import type { Place } from './allowed-folders.ts';
import { shortName } from './checked-path.ts';
import { folderGrant } from './folder-question.ts';
import type { NotedDeed } from './notes.ts';
import { DEEDS } from './programs/deeds.ts';
import { toPlace } from './shell/change-folder.ts';

function describe(question: TextKey, paths: readonly string[], command: string): string {
  const names = [...new Set(paths.map(shortName))].join(', ') || t('specified_location');
  return t(question)
    .replaceAll('{{path}}', () => names)
    .replaceAll('{{command}}', () => command);
}

const unique = (texts: readonly string[]) => [...new Set(texts)];

interface Reasons {
  /** What the user did not allow yet, or what reaches outside of the allowed folders. */
  readonly deeds: readonly NotedDeed[];
  /** Commands that do not tell what they do: then the user judges the whole text. */
  readonly doubts: readonly string[];
  readonly outside: readonly Place[];
  readonly scriptVersions: readonly string[];
}

/** The question about a command, whose answer covers what it does and where. */
export function commandQuestion(command: string, folder: string, reasons: Reasons): Question {
  const { deeds, doubts, outside, scriptVersions } = reasons;
  const places = new Map(outside.map(({ path, place }) => [path, place]));
  // What happens outside of the allowed folders is what the sentence is about.
  const first = deeds.find(({ targets }) => targets.some((target) => places.has(target))) ?? deeds[0];
  const isClear = first !== undefined && doubts.length === 0;
  const question = isClear ? DEEDS[first.kind].question : 'folder_bash_execute_modal_desc';
  const pathsOf = (some: readonly NotedDeed[]) =>
    unique(some.flatMap(({ targets }) => targets.map((target) => places.get(target) ?? toPlace('', target))));
  const named = pathsOf(deeds.filter(({ kind }) => DEEDS[kind].question === question));
  const grant = outside.length > 0 ? folderGrant(outside) : {};
  const isByName = isClear && deeds.every(({ kind }) => !DEEDS[kind].isFinal);
  return {
    title: t('folder_bash_modal_title'),
    content: describe(question, named, command),
    paths: pathsOf(deeds),
    reasons: unique([...doubts, ...deeds.map(({ source }) => source)]),
    // What nobody could read may be something else the next time.
    ...(!isByName && {
      onceCmds: grant.isOnlyForNow || doubts.length > 0 ? [] : [commandIn(folder, command, outside, scriptVersions)],
    }),
    unauthCmds: isClear ? unique(deeds.map(({ name }) => name)) : [command.trim()],
    ...grant,
  };
}
