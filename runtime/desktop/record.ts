import { EventEmitter } from 'node:events';

export type RecordedCall = { readonly name: string; readonly args: readonly unknown[] };

/** What the application asked of the desktop, for tests to read. */
export const recordedCalls: RecordedCall[] = [];
const calls = new EventEmitter();

export function record(name: string, ...args: unknown[]) {
  recordedCalls.push({ name, args });
  calls.emit(name, ...args);
}

/** Resolves with the arguments of the first such call, also when it has been made already. */
export async function waitForCall(name: string): Promise<readonly unknown[]> {
  const made = recordedCalls.find((call) => call.name === name);
  return made ? made.args : new Promise((resolve) => calls.once(name, (...args) => resolve(args)));
}
