import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { app } from 'electron';
import type { BashExecuteResult } from '#contract/bridge/bash.ts';
import type { EarlierCall } from '#contract/bridge/tool-calls.ts';
import { savePrivateFile } from '#main/modules/store/save-private-file.ts';
import { logger } from '#main/utils/logger.ts';

const MAX_CHATS = 500;
const MAX_CALLS = 100;

/** What outlives a crash; the latest come last. */
interface KnownCalls {
  /** Chats whose agents work on this machine. */
  readonly chats: readonly number[];
  /** Calls that must not be done again. */
  readonly begun: readonly string[];
}

const getPath = () => join(app.getPath('userData'), 'tool-calls.json');

function read(): KnownCalls {
  try {
    const { chats, begun } = JSON.parse(readFileSync(getPath(), 'utf8')) as KnownCalls;
    if (Array.isArray(chats) && Array.isArray(begun)) return { chats, begun };
  } catch {
    // There were no calls yet, or the file is damaged: then it begins anew.
  }
  return { chats: [], begun: [] };
}

let known: KnownCalls | undefined;
const getKnown = () => (known ??= read());

function change(changes: Partial<KnownCalls>) {
  known = { ...getKnown(), ...changes };
  try {
    savePrivateFile(getPath(), JSON.stringify(known));
  } catch (error) {
    // A full disk keeps no agent from its work.
    logger.warn({ msg: '[Tool calls] They would not be known after a crash:', error });
  }
}

/** Answers of commands, which may end when the page that waited for them is gone. */
const answers = new Map<string, Promise<BashExecuteResult>>();

export function keepAnswer(callId: string | undefined, answer: Promise<BashExecuteResult>) {
  if (callId) answers.set(callId, answer);
  if (answers.size > MAX_CALLS) answers.delete(answers.keys().next().value ?? '');
  return answer;
}

export function claimChat(chatId: number) {
  const { chats } = getKnown();
  if (chats.at(-1) === chatId) return;
  change({ chats: [...chats.filter((chat) => chat !== chatId), chatId].slice(-MAX_CHATS) });
}

export async function takeUpCall(chatId: number, callId: string): Promise<EarlierCall | undefined> {
  claimChat(chatId);
  const { begun } = getKnown();
  return begun.includes(callId) ? { answer: await answers.get(callId) } : undefined;
}

export const beginCall = (callId: string) => change({ begun: [...getKnown().begun, callId].slice(-MAX_CALLS) });

export const isOwnChat = (chatId: number): boolean => getKnown().chats.includes(chatId);
