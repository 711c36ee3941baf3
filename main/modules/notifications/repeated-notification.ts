import { isDeepStrictEqual } from 'node:util';
import type { NotificationOptions } from '#contract/bridge/notification.ts';

const REPEAT_TIME = 5000;

let shown: { readonly options: NotificationOptions; readonly at: number }[] = [];

/** A page may still know a chat by the name that it had before: of a chat only one notification of a kind is news. */
const readText = ({ title, body, data }: NotificationOptions) => ({ title, body: data?.chatId ? '' : body, data });

/**
 * Answers whether a notification is to be shown. Every open page hears that a chat has finished and asks for the same
 * one: the first counts.
 */
export function rememberIfNew(options: NotificationOptions, now: number): boolean {
  shown = shown.filter(({ at }) => now - at < REPEAT_TIME);
  if (shown.some((earlier) => isDeepStrictEqual(readText(earlier.options), readText(options)))) return false;
  shown.push({ options, at: now });
  return true;
}
