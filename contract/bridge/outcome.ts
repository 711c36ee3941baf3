/** The answer of an operation that can fail: the reason is there when it did. */
export type Outcome<Answer = object> = ({ success: true; error?: undefined } & Answer) | Failure;
export type Failure = { success: false; error: string };
/** The answer of an operation that cannot fail. */
export type Done = { success: true };
/** Every local tool says how long it took, in milliseconds. */
export type Timed = { duration: number };
