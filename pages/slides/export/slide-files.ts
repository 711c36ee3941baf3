import type { ChatWebsite } from '#contract/records/chat.ts';
import { recordIn } from '#pages/base/parse-json-or-object.ts';

/** The slides of a deck, in their order; a website that is none has no such list. */
export function slideFilesOf({ extra_params: parameters }: Pick<ChatWebsite, 'extra_params'>): readonly string[] {
  const { slides_files: files } = recordIn(parameters);
  return Array.isArray(files) ? files.filter((file): file is string => typeof file === 'string') : [];
}
