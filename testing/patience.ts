/**
 * How long tests wait for what has to come, in milliseconds. Whoever runs a file by hand hears soon that it doesn't
 * come; `npm test` allows for a busy machine. It costs nothing: waiting ends when the thing is there.
 */
export const PATIENCE = Number(process.env.TEST_PATIENCE || 10_000);

/** `npm test` tries once more what failed, and says so: one test of two thousand that came late would hide the others. */
export const RETRIES = Number(process.env.TEST_RETRIES || 0);
