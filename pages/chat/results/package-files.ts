import { accepted } from '#pages/core/api/agent-operation.ts';
import { PackageTaskStatus, storageApi } from '#pages/core/api/storage.ts';

/** Lets the service pack files of a chat into one download; a list of the empty path means all of them. */
export async function startPackaging(request: Parameters<typeof storageApi.asyncPackageFiles>[0]): Promise<string> {
  const { task_id } = accepted(await storageApi.asyncPackageFiles(request));
  if (!task_id) throw new Error('Failed to start packaging');
  return task_id;
}

interface PollingOptions {
  readonly maxAttempts: number;
  /** Milliseconds from an answer to the next question. */
  readonly interval: number;
  readonly isStopped?: () => boolean;
}

const FIRST_WAIT_MS = 1000;
const wait = (milliseconds: number) => new Promise((done) => setTimeout(done, milliseconds));

/** The address of the finished package; nothing when the caller has stopped waiting. */
export async function waitForPackage(taskId: string, options: PollingOptions): Promise<string | undefined> {
  const { maxAttempts, interval, isStopped } = options;
  await wait(FIRST_WAIT_MS);
  for (let attempt = 1; !isStopped?.(); attempt++) {
    const { status, download_url, error_message } = accepted(
      await storageApi.getPackageFilesResult({ task_id: taskId }),
    );
    if (isStopped?.()) return undefined;
    if (status === PackageTaskStatus.Success && download_url) return download_url;
    if (status === PackageTaskStatus.Failed) throw new Error(error_message || 'Package failed');
    if (attempt >= maxAttempts) throw new Error('Package timeout');
    await wait(interval);
  }
  return undefined;
}
