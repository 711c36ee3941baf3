/** How long ago a task was given. */
export const HistoryDateGroup = {
  Today: 1,
  Yesterday: 2,
  LastWeek: 3,
  Normal: 4,
} as const;
export type HistoryDateGroup = (typeof HistoryDateGroup)[keyof typeof HistoryDateGroup];

/** A task as the search lists it. */
export interface ChatSearchItem {
  chat_id: number;
  task_name: string;
  /** Seconds or milliseconds. */
  timestamp: number;
  /** Only in the list of recent tasks, which comes in this order. */
  title?: HistoryDateGroup;
}
