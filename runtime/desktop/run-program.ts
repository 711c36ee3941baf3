import { execFile } from 'node:child_process';

export type Outcome = { readonly code: number; readonly output: string };

/** Runs a program of the desktop to its end. */
export function runProgram(file: string, args: readonly string[]): Promise<Outcome> {
  return new Promise((resolve) => {
    execFile(file, args, { encoding: 'utf8' }, (error, output) => {
      resolve({ code: error ? Number(error.code ?? 1) || 1 : 0, output: output.replace(/\n$/, '') });
    });
  });
}
