import type { WebContents } from 'electron';
import type { Event } from '#contract/bridge/table.ts';

/** Tells one page something; a page that is gone misses it. */
export function send<P>(
  page: WebContents | null | undefined,
  event: Event<P>,
  ...payload: [P] extends [void] ? [] : [payload: P]
) {
  if (page && !page.isDestroyed()) page.send(event.channel, ...payload);
}
