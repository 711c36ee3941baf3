/** What an answer says of an error. */
export const messageOf = (error: unknown): string => (error instanceof Error && error.message) || 'Unknown error';
