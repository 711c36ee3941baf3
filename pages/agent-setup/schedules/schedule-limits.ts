export const SCHEDULE_LIMITS = {
  /** Rows of a page, for the list of scheduled tasks and for the list of a task's runs. */
  pageSize: 20,
  titleLength: 50,
  instructionLength: 8000,
} as const;
