export const SCHEDULE_LIMITS = {
  /** Rows of a page, for the list of scheduled tasks and for the list of a task's runs. */
  pageSize: 20,
  /** Visible share of the mark at a list's end at which the next page is requested. */
  loadThreshold: 0.1,
  titleLength: 50,
  instructionLength: 8000,
} as const;
