import { appStore } from '#pages/core/store/app-store.ts';
import { uploadActions, type UploadFileInfo, UploadStatus } from '#pages/core/store/slices/upload-slice.ts';

/** Finds the files that are no longer where they were attached from, and marks them in their draft. */
export async function findGoneFiles(files: readonly UploadFileInfo[]): Promise<UploadFileInfo[]> {
  const local = files.filter(({ localPath, ossPath }) => localPath && !ossPath);
  if (local.length === 0) return [];
  const { paths, exists = [] } = await fileToolAPI.resolvePaths({
    paths: local.map(({ localPath = '' }) => localPath),
  });
  const gone = local.filter((_file, index) => paths[index] && exists[index] === false);
  for (const { uuid } of gone) appStore.dispatch(uploadActions.updateStatus({ uuid, status: UploadStatus.GONE }));
  return gone;
}
