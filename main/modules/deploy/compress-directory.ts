import { createWriteStream } from 'node:fs';
import { realpath, rm, stat } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join, relative, sep } from 'node:path';
import { pipeline } from 'node:stream/promises';
import { TarArchive } from 'archiver';
import { searchInThread } from '#main/modules/file/search-thread.ts';

// Names that begin with a dot are never packed: settings with secrets, version control, editors' folders.
const IGNORED = ['**/node_modules/**', 'Thumbs.db', '*.log', 'coverage/**'];

/** The files to pack: the path to read and the name in the archive. The archive becomes public. */
async function findFiles(folder: string): Promise<{ path: string; name: string }[]> {
  const root = await realpath(folder);
  const found = await searchInThread('list', { path: root, recursive: true, ignore: IGNORED });
  const files = found.filter(({ is_file }) => is_file);
  const own = new Set(files.filter(({ is_symbolic_link }) => !is_symbolic_link).map(({ path }) => path));
  const entries = await Promise.all(
    files.map(async (file) => ({
      path: file.is_symbolic_link ? await realpath(file.path) : file.path,
      name: relative(root, file.path).replaceAll(sep, '/'),
    })),
  );
  // A link may stand for a file that is packed itself, not for one outside or one that is left out.
  return entries.filter(({ path }) => own.has(path));
}

/** Packs a folder's content into a new archive and answers its path. */
export async function compressDirectory(folder: string, workspaceDir?: string): Promise<string> {
  const archivePath = join(workspaceDir || tmpdir(), `deploy-${Date.now()}.tar.gz`);
  console.log(`[Deploy] Compressing directory ${folder} to ${archivePath}`);
  const files = await findFiles(folder);
  const archive = new TarArchive({ gzip: true, gzipOptions: { level: 9 } });
  // A file that cannot be read would only be left out.
  archive.on('warning', (error) => archive.destroy(error));
  for (const { path, name } of files) archive.file(path, { name });
  try {
    const written = pipeline(archive, createWriteStream(archivePath, { flags: 'wx' }));
    await Promise.all([written, archive.finalize()]);
  } catch (error) {
    console.error('[Deploy] Archive error:', error);
    await rm(archivePath, { force: true });
    throw error;
  }
  console.log(`[Deploy] Archive created successfully: ${(await stat(archivePath)).size} bytes`);
  return archivePath;
}
