import { FILE_META_FAILED, type TransferFileMeta } from '#contract/bridge/file.ts';
import type { FileTransferEvent } from '#contract/records/agent-event.ts';
import { PATH_REFUSED } from '#pages/base/tool-calls/refusals.ts';
import { takeUpAndClaim } from '../claim.ts';
import { failedRows, reportUpload, sendToService } from '../file/execute-file-events.ts';
import { folderOfCall, inFolder } from '../folder-of-call.ts';
import { findOutside } from '../guard/allowed-folders.ts';
import { messageOf } from '../handle-tool-call.ts';

const TAG = '[DeployToolExecutor]';

const failedPaths = (files: readonly TransferFileMeta[], reason: string): TransferFileMeta[] =>
  files.map(({ file_path }) => ({ file_path, success: FILE_META_FAILED, err_msg: reason }));

/** Packs the folder of the first file and takes the archive to the object storage. */
async function deployFolder(chatId: number, files: readonly TransferFileMeta[]): Promise<TransferFileMeta[]> {
  if (typeof deployAPI === 'undefined') {
    console.error(`${TAG} deployAPI not available`);
    return failedPaths(files, 'deployAPI not available');
  }
  const target = files[0]?.file_path;
  if (!target) throw new Error('target_path is required');
  const folder = inFolder(await folderOfCall(chatId), target);
  if ((await findOutside(chatId, [{ path: folder }])).length > 0) return failedPaths(files, PATH_REFUSED);
  const { success, filePath: archive, message, error } = await deployAPI.deploy(folder, undefined, chatId);
  if (!success || !archive) {
    return failedPaths(files, ['deployResult failed', message, error].filter(Boolean).join(': '));
  }
  return sendToService('', [{ file_path: archive }]);
}

export async function executeDeployTool(
  chatId: number,
  { event_id: eventId, files }: FileTransferEvent,
): Promise<void> {
  if (!(await takeUpAndClaim(eventId))) return;
  const rows = await deployFolder(chatId, files).catch((error: unknown) => {
    console.error(`${TAG} Error:`, error);
    return failedRows(files, messageOf(error));
  });
  await reportUpload(chatId, eventId, rows);
}
