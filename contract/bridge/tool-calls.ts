import type { BashExecuteResult } from './bash.ts';
import type { Done } from './outcome.ts';
import { operation } from './table.ts';

/** What came of a call that was begun before, by a page that is gone. */
export interface EarlierCall {
  /** Absent when nobody knows: the application ended meanwhile, or the tool keeps no answers. */
  answer?: BashExecuteResult;
}

/** The shell remembers what the agents want of this machine, as pages come and go. */
export const toolCallBridge = {
  /** A page deals with a call. Answers what came of it if it was begun already; a command that still runs is waited for. */
  takeUp: operation<(chatId: number, callId: string) => EarlierCall | undefined>('tool-call:take-up'),
  /** From here on it must not be done again. */
  begin: operation<(callId: string) => Done>('tool-call:begin'),
  /** The chat was begun here: its agent works on this machine, though no page shows it yet. */
  claimChat: operation<(chatId: number) => Done>('tool-call:claim-chat'),
  /** Whether the chat was begun here, or this machine has had calls of it before. */
  isOwnChat: operation<(chatId: number) => boolean>('tool-call:is-own-chat'),
};
