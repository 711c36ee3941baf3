/** How long tests wait for what has to come, in milliseconds. It costs nothing: waiting ends when the thing is there. */
export const PATIENCE = 60_000;
