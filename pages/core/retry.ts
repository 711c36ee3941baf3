import { networkOrTime } from './network-or-time.ts';

interface RetryOptions {
  readonly tries?: number;
  readonly firstPause?: number;
  readonly longestPause?: number;
  /** Asked before each further try. */
  readonly isWanted?: () => boolean;
}

/**
 * Tries until it works, with pauses that double and end early when the network returns. Answers nothing when it was given
 * up.
 */
export async function retry<Result>(
  attempt: () => Promise<Result>,
  { tries = 7, firstPause = 1000, longestPause = 60_000, isWanted = () => true }: RetryOptions = {},
): Promise<Result | undefined> {
  let pause = firstPause;
  for (let left = tries - 1; ; left -= 1) {
    try {
      return await attempt();
    } catch (error) {
      if (left === 0) {
        console.error('Given up:', error);
        return undefined;
      }
    }
    await networkOrTime(pause);
    if (!isWanted()) return undefined;
    pause = Math.min(pause * 2, longestPause);
  }
}
