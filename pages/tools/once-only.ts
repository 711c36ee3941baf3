import { failureRecord, toToolResult, type Work } from './handle-tool-call.ts';

const INTERRUPTED =
  'The application was closed or loaded anew while this was being done. It may have been done in part: look first.';

/**
 * Prepares a call, unless it was begun before: by this page before it was loaded anew, or before a crash. Then it isn't
 * done again, and the agent hears what came of it.
 */
export async function onceOnly(chatId: number, callId: string, prepare: () => Promise<Work>): Promise<Work> {
  const earlier = await toolCallAPI.takeUp(chatId, callId);
  if (earlier) return async () => (earlier.answer ? toToolResult(earlier.answer) : failureRecord(INTERRUPTED));
  const work = await prepare();
  return async () => {
    await toolCallAPI.begin(callId);
    return work();
  };
}
