/**
 * How long tests wait for what has to come, in milliseconds. For a file that is run by hand it is short; `npm test` allows for a busy machine. It costs nothing: waiting ends when the thing is there.
 */
export const PATIENCE = Number(process.env.TEST_PATIENCE || 10_000);

/** For what takes its time on any machine, such as the first page of the whole application. */
export const LONG_PATIENCE = Math.max(60_000, PATIENCE);
