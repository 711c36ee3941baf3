import { spawn } from 'node:child_process';
import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import { type FileHandle, open, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { GrepResults } from './grep-results.ts';
import { splitStream } from './split-stream.ts';
import { unpackedPath } from './unpacked-path.ts';

interface End {
  readonly code: number | null;
  /** What the program has complained about. */
  readonly problems: string;
}

export async function getRipgrepPath(): Promise<string> {
  const { rgPath } = await import('@vscode/ripgrep');
  return unpackedPath(rgPath);
}

/** With a file as `output`, nothing is handed on yet. */
async function run(args: readonly string[], results: GrepResults, cwd?: string, output?: FileHandle): Promise<End> {
  const program = await getRipgrepPath();
  console.log('[Ripgrep] Command: ', program, args.join(' '));
  const search = spawn(program, args, { cwd, stdio: ['ignore', output?.fd ?? 'pipe', 'pipe'], windowsHide: true });
  let problems = '';
  if (search.stdout) splitStream(search.stdout, results.separator, results.add);
  search.stderr?.setEncoding('utf8').on('data', (text: string) => (problems += text));
  const [code] = (await once(search, 'close').catch((error: Error) => {
    console.error('[Ripgrep] Spawn error:', error);
    throw new Error(`Failed to spawn ripgrep: ${error.message}`);
  })) as [number | null];
  return { code, problems };
}

/**
 * Runs the search program. Lists of files go through a file, because at a pipe its threads would wait for each other;
 * messages, which can be far larger, are read as they come.
 */
export async function runRipgrep(args: readonly string[], results: GrepResults, cwd?: string): Promise<End> {
  if (results.kind === 'messages') return run(args, results, cwd);
  const path = join(tmpdir(), `.search-${randomUUID()}`);
  const file = await open(path, 'wx+', 0o600);
  try {
    const end = await run(args, results, cwd, file);
    const list = file.createReadStream({ start: 0, autoClose: false });
    splitStream(list, results.separator, results.add);
    await once(list, 'end');
    return end;
  } finally {
    await file.close();
    await rm(path, { force: true });
  }
}
