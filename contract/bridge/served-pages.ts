import type { Done, Outcome } from './outcome.ts';
import { event, operation } from './table.ts';

/** At least the path or the text is given. */
export interface ServeParams {
  /** The file that answers the address, byte by byte. */
  file_path?: string;
  /** A folder around it, whose other files a page may load too. */
  root?: string;
  /** Served in place of the file: the page as it is while somebody writes it. */
  text?: string;
  /** The address of the same page until now: it stays, and leads to this version. */
  url?: string;
}

/** Where a served page wanted to go. */
export interface StayingPage {
  /** Tells the pages apart: each has a host of its own. */
  host: string;
  address: string;
}

/** Addresses for files and pages that others wrote. Their scripts run in a sandbox, away from the bridge and our pages. */
export const servedPageBridge = {
  /** The address, to be used as it stands, lives until `stopServing`, or as long as the page that asked for it. */
  serve: operation<(params: ServeParams) => Outcome<{ url: string }>>('served-pages:serve'),
  /** Whether the page there would load other files now, such as styles that have been written anew. */
  hasChanged: operation<(url: string) => Outcome<{ hasChanged: boolean }>>('served-pages:has-changed'),
  stopServing: operation<(url: string) => Done>('served-pages:stop'),
  /** Somebody has pressed something in a served page: it may save a file, also when that takes long to make. */
  notePress: operation<() => Done>('served-pages:pressed'),
  /** A page stays in view, as what it wanted to go to is another site, or nothing at all. */
  onStay: event<StayingPage>('served-pages:stays'),
};
