import type { BrowserActionParams, Point } from '#contract/bridge/browser.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { isFields } from '#pages/base/read-fields.ts';

/** A place on the page as the agent names it: a record, or the JSON text of one. The shell takes none but these. */
export function readPosition({ normalized_position: position }: BrowserActionParams): Point | undefined {
  const { data } = parseJsonOrObject(position);
  if (!isFields(data)) return undefined;
  const { x, y } = data;
  return typeof x === 'number' && typeof y === 'number' ? { x, y } : undefined;
}
