import { EventEmitter, once } from 'node:events';

export type RecordedCall = { readonly name: string; readonly args: readonly unknown[] };

/** What the application asked of the desktop, for tests to read. */
export const recordedCalls: RecordedCall[] = [];
const calls = new EventEmitter();

export function record(name: string, ...args: unknown[]) {
  recordedCalls.push({ name, args });
  calls.emit(name, ...args);
}

/** In milliseconds; the tests wait as long for everything else. */
const PATIENCE = Number(process.env.TEST_PATIENCE || 10_000);

/** Resolves with the arguments of the first such call, also when it has been made already. */
export async function waitForCall(name: string): Promise<readonly unknown[]> {
  const made = recordedCalls.find((call) => call.name === name);
  if (made) return made.args;
  return once(calls, name, { signal: AbortSignal.timeout(PATIENCE) }).catch(() => {
    throw new Error(`The application has not called ${name} within ${PATIENCE} ms`);
  });
}
