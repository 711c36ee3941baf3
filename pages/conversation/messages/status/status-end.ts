/** From here on a number is a time in milliseconds; in seconds it would lie beyond the year 5000. */
const FIRST_MILLISECONDS = 1e11;

/**
 * Whole seconds until a chat's status ends; 0 when it has ended or has no end.
 * `chat_status_end_timestamp` comes in milliseconds from the push channel and in seconds from the chat list.
 */
export function secondsUntilStatusEnd(endTimestamp: number | undefined, now = Date.now()): number {
  if (!endTimestamp) return 0;
  const end = endTimestamp > FIRST_MILLISECONDS ? Math.floor(endTimestamp / 1000) : endTimestamp;
  return Math.max(0, end - Math.floor(now / 1000));
}
