import type { ChatWebsite } from '#contract/records/chat.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';

/** The slides of a deck, in their order; a website that is none has no such list. */
export function slideFilesOf({ extra_params: parameters }: Pick<ChatWebsite, 'extra_params'>): readonly string[] {
  const { isObject, data } = parseJsonOrObject(parameters || '{}');
  const files = isObject ? (data as { readonly slides_files?: unknown }).slides_files : undefined;
  return Array.isArray(files) ? files.filter((file): file is string => typeof file === 'string') : [];
}
