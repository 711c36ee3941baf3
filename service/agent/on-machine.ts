import { randomUUID } from 'node:crypto';
import type { TransferFileMeta } from '#contract/bridge/file.ts';
import { type FileTransferEvent, AgentNotifyType } from '#contract/records/agent-event.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import type { ToolResult } from '#contract/records/tool-call.ts';
import type { Tools } from './scripts.ts';
import { StepFailure, type Turn } from './turn.ts';

/** The record of a local tool, or why there is none. */
export type LocalAnswer<Result> = { readonly result: Result } | { readonly failure: string };

/** Most tools answer with a record, the browser also with a sentence. */
function readMessage(message: string): object | string {
  try {
    return JSON.parse(message) as object;
  } catch {
    return message;
  }
}

/** Runs a tool on the user's machine, shown as a step, and waits for its result. */
export async function callLocalTool<Result>(
  turn: Turn,
  { reports }: Tools,
  name: string,
  args: object,
  limit?: number,
): Promise<LocalAnswer<Result>> {
  try {
    const result = await turn.step({ name, type: ToolType.NameBasedToolType, args }, async (call) => {
      turn.feed.notify(turn.chatId, { type: AgentNotifyType.DesktopExection, tool_call: call });
      const report = await reports.wait<ToolResult>(call.tool_call_id, turn.signal, limit);
      turn.signal.throwIfAborted();
      const answer = readMessage(report?.message ?? noAnswer(turn));
      if (!report || report.is_error) throw new StepFailure(typeof answer === 'string' ? { error: answer } : answer);
      return answer;
    });
    return { result: result as Result };
  } catch (error) {
    if (!(error instanceof StepFailure)) throw error;
    const { error: reason, stderr } = error.result as { error?: string; stderr?: string };
    return { failure: reason || stderr || turn.inLanguage('It failed without a reason.', '失败，未说明原因。') };
  }
}

type TransferKind = 'FileUpload' | 'FileDownload' | 'RequestFileZipDownload' | 'Deploy';

/** Has the user's machine move files, and waits for its account of each. */
export async function transferFiles(
  turn: Turn,
  { reports }: Tools,
  kind: TransferKind,
  files: TransferFileMeta[],
  more: Partial<FileTransferEvent> = {},
): Promise<TransferFileMeta[]> {
  const event = { ...more, event_id: randomUUID(), files };
  turn.feed.notify(turn.chatId, { type: AgentNotifyType[kind], event });
  const moved = await reports.wait<TransferFileMeta[]>(event.event_id, turn.signal);
  turn.signal.throwIfAborted();
  return moved ?? files.map((file) => ({ ...file, success: 0, err_msg: noAnswer(turn) }));
}

const noAnswer = (turn: Turn) => turn.inLanguage('Your machine did not answer in time.', '你的电脑没有及时响应。');
