import type { Failure } from '#contract/bridge/outcome.ts';

/** The answer that tells a page what went wrong. */
export function failure(reason: unknown): Failure {
  return { success: false, error: reason instanceof Error ? reason.message : String(reason) };
}
