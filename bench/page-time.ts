// What the measured pages wait for.

export const frame = () => new Promise(requestAnimationFrame);

/** The next frame, with its layout. */
export const painted = () => new Promise<void>((resolve) => requestAnimationFrame(() => setTimeout(resolve)));

export const pause = (milliseconds: number) => new Promise<void>((resolve) => setTimeout(resolve, milliseconds));

/** Adds something 50 times a second, as an answer arrives. */
export async function stream(chunks: number, add: (chunk: number) => void): Promise<void> {
  const begun = performance.now();
  for (let chunk = 1; chunk <= chunks; chunk += 1) {
    add(chunk);
    await pause(Math.max(0, begun + chunk * 20 - performance.now()));
  }
}
