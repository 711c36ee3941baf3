import { access, constants, realpath, stat } from 'node:fs/promises';
import { sep } from 'node:path';
import type { FileGrepParams, FileGrepResult } from '#contract/bridge/file.ts';
import { answer, mustBeText } from './answer.ts';
import { collectResults, type GrepResults } from './grep-results.ts';
import { withoutLastSlash } from './resolve-place.ts';
import { runRipgrep } from './run-ripgrep.ts';

export type GrepParams = FileGrepParams & { path: string };

/** Only messages tell lines apart from their places; the plain lists are as fast as the program itself. */
function getOutputArguments({ output_mode, multiline }: GrepParams): string[] {
  if (output_mode === 'content' || multiline) return ['--json'];
  return output_mode === 'count' ? ['--count', '--with-filename', '--null'] : ['--files-with-matches', '--null'];
}

function getArguments(params: GrepParams): string[] {
  const { pattern, path, output_mode, glob, type, i, n, A, B, C, multiline, head_limit } = params;
  const number = (flag: string, value = 0) => (Number(value) > 0 ? [flag, String(value)] : []);
  return [
    // The user's own settings would change the output.
    '--no-config',
    ...getOutputArguments(params),
    '-e',
    pattern,
    ...(i ? ['-i'] : []),
    ...(n && output_mode === 'content' ? ['-n'] : []),
    ...number('-A', A),
    ...number('-B', B),
    ...number('-C', C),
    ...(multiline ? ['-U', '--multiline-dotall'] : []),
    ...number('-m', head_limit),
    ...(glob ? ['--glob', glob] : []),
    ...(type ? ['--type', type] : []),
    '--no-heading',
    '--no-messages',
    '--',
    path,
  ];
}

/** Found files bear the path that was asked for, also where that one is a link. */
function underPath(asked: string, real: string, results: GrepResults): GrepResults {
  if (asked === real || real.endsWith(sep)) return results;
  const asPrinted = (path: string) => (results.kind === 'messages' ? JSON.stringify(path).slice(1, -1) : path);
  const [printed, wanted] = [asPrinted(real), asPrinted(asked)];
  return { ...results, add: (piece) => results.add(piece.replace(printed, () => wanted)) };
}

/** A glob that names folders counts from the folder that the program runs in, whose path it knows without links. */
async function search(params: GrepParams, results: GrepResults) {
  if (!params.glob) return runRipgrep(getArguments(params), results);
  const path = await realpath(params.path);
  const folder = (await stat(path)).isDirectory() ? path : undefined;
  const named = underPath(withoutLastSlash(params.path), path, results);
  return runRipgrep(getArguments({ ...params, path }), named, folder);
}

/** Searches file contents and answers what the budget allows. */
export const executeRipgrep = (params: GrepParams) =>
  answer<FileGrepResult>({ total_matches: 0 }, async () => {
    const startTime = Date.now();
    const { pattern, path } = params;
    mustBeText(pattern, 'pattern');
    console.log('[Ripgrep] Searching for pattern: ', pattern, 'in', path);
    await access(path, constants.R_OK).catch(() => {
      throw new Error(`Search path not accessible: ${path}`);
    });
    const place = await stat(path);
    // The program would wait for what somebody writes into a pipe.
    if (!place.isFile() && !place.isDirectory()) throw new Error(`Neither a file nor a folder: ${path}`);
    const results = collectResults(params);
    const { code, problems } = await search(params, results);
    const duration = Date.now() - startTime;
    console.log(`[Ripgrep] Process exited with code ${code}, duration: ${duration}ms`);
    // It also ends with 2, but in silence, when it only had to leave out a file that it may not read.
    const hasFailed = code === null || (code === 2 && problems);
    if (hasFailed) throw new Error(problems || 'Ripgrep execution failed');
    const found = results.get();
    console.log(`[Ripgrep] Found ${found.total_matches} matches in ${duration}ms`);
    return found;
  });

export async function grepSearchCommand(params: GrepParams): Promise<FileGrepResult> {
  const { pattern, path, output_mode = 'files_with_matches' } = params;
  console.log('[FileModule] Grep search: pattern=', pattern, 'path=', path, 'mode=', output_mode);
  const result = await executeRipgrep(params);
  const outcome = result.success
    ? `completed: ${result.total_matches} matches found in ${result.duration}ms`
    : `failed: ${result.error}`;
  console.log(`[FileModule] Grep search ${outcome}`);
  return result;
}
