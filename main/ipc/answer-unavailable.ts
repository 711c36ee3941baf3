import type { WebContents } from 'electron';
import type { Handlers } from '#contract/bridge/table.ts';
import { failure } from '#main/utils/failure.ts';
import { handle } from './handle.ts';

/** Answers every operation of a domain that this version does not have yet. */
export function answerUnavailable<Table extends object>(table: Table, reason: string) {
  const handlers = Object.entries(table)
    .filter(([, entry]: [string, { kind: string }]) => entry.kind === 'operation')
    .map(([name]) => [name, () => failure(reason)]);
  handle(table, Object.fromEntries(handlers) as Handlers<Table, WebContents>);
}
