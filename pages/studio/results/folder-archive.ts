import { baseName } from '#pages/base/files/file-path.ts';
import { t } from '#pages/base/translate.ts';
import { markedAddress, mayDownload } from '#pages/chat/results/download-task-file.ts';
import { downloadBlob } from '#pages/core/files/download.ts';
import { toast } from '#pages/core/toast.ts';

export interface TaskFolder {
  /** A name may be a path; its last part counts. */
  readonly files: readonly { readonly file_name: string; readonly file_url: string }[];
  readonly subFolders: Readonly<Record<string, TaskFolder>>;
}

interface ArchiveEntry {
  readonly name: string;
  readonly url: string;
}

/** All files of a folder with their paths in the archive: its own first, then those of its folders. */
export function flattenFolderTree({ files, subFolders }: TaskFolder, prefix = ''): ArchiveEntry[] {
  return [
    ...files.map(({ file_name, file_url }) => ({ name: prefix + baseName(file_name), url: file_url })),
    ...Object.entries(subFolders).flatMap(([name, folder]) => flattenFolderTree(folder, `${prefix}${name}/`)),
  ];
}

/** Saves a folder as one archive, whole or not at all. */
export async function downloadFolderAsZip(
  folder: TaskFolder,
  archiveName: string,
  fetchContent: (address: string) => Promise<Blob> = fetchFile,
): Promise<void> {
  if (!(await mayDownload())) return;
  try {
    const { default: Archive } = await import('jszip');
    const archive = new Archive();
    const add = async ({ name, url }: ArchiveEntry) => void archive.file(name, await fetchContent(url));
    await Promise.all(flattenFolderTree(folder).map(add));
    downloadBlob(await archive.generateAsync({ type: 'blob' }), `${archiveName}.zip`);
  } catch (error) {
    console.error('Failed to pack a folder:', error);
    toast.error(t('download_failed_check_network'));
  }
}

async function fetchFile(address: string): Promise<Blob> {
  const response = await fetch(markedAddress(address));
  if (!response.ok) throw new Error(`${address}: status ${response.status}`);
  return response.blob();
}
