import type { Done, Outcome } from './outcome.ts';
import { operation } from './table.ts';

/** Addresses for pages that others wrote. Their scripts run in a sandbox, away from the bridge and from our own pages. */
export const servedPageBridge = {
  /** The address, to be used as it stands, lives until `stopServing`, or as long as the page that asked for it. */
  serve: operation<(params: { text: string }) => Outcome<{ url: string }>>('served-pages:serve'),
  stopServing: operation<(url: string) => Done>('served-pages:stop'),
};
