import type { Failure, Timed } from '#contract/bridge/outcome.ts';
import { failure } from '#main/utils/failure.ts';

/** Says how long a call took, whether it failed or not. */
export async function answerCall<Facts extends object>(
  work: () => Promise<Facts | void>,
): Promise<(({ success: true } & Facts) | Failure) & Timed> {
  const start = performance.now();
  const passed = () => ({ duration: Math.round(performance.now() - start) });
  try {
    const facts = await work();
    return { success: true, ...(facts as Facts), ...passed() };
  } catch (error) {
    return { ...failure(error), ...passed() };
  }
}
