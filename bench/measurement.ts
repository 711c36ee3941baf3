export interface Measurement {
  readonly name: string;
  /** The figure that must not be exceeded. Times are ratios to something measured in the same run. */
  readonly goal: number;
  readonly unit: 'times' | 'MB' | 'share' | 'frames';
  readonly run: () => Promise<number>;
}

const ROUNDS = 7;

export function median(values: readonly number[]): number {
  const sorted = values.toSorted((a, b) => a - b);
  const middle = sorted.length >> 1;
  return sorted.length % 2 ? (sorted[middle] ?? 0) : ((sorted[middle - 1] ?? 0) + (sorted[middle] ?? 0)) / 2;
}

/** How many times as long as the anchor the subject takes: both in turn, the median of the pairs. Both answer milliseconds. */
export async function ratio(
  subject: () => Promise<number>,
  anchor: () => Promise<number>,
  rounds = ROUNDS,
): Promise<number> {
  const ratios: number[] = [];
  for (let round = 0; round < rounds; round += 1) {
    const anchorTime = await anchor();
    ratios.push((await subject()) / anchorTime);
  }
  return median(ratios);
}

export async function timed(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}
