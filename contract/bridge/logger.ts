import type { Done } from './outcome.ts';
import { operation } from './table.ts';

type Log = (message: string, data?: unknown) => Done;

/** Lines of the pages in the shell's log. */
export const loggerBridge = {
  debug: operation<Log>('logger:debug'),
  info: operation<Log>('logger:info'),
  warn: operation<Log>('logger:warn'),
  error: operation<Log>('logger:error'),
};
