import type { Done } from './outcome.ts';
import { operation } from './table.ts';

export interface LogFileInfo {
  name: string;
  path: string;
  size: number;
  /** ISO 8601, UTC. */
  modifiedTime: string;
}
export interface LogEntry {
  timestamp: string;
  level: string;
  message: string;
  raw: string;
}

/** Answered in test and staging builds. */
export const logViewerBridge = {
  open: operation<() => Done>('log-viewer:open'),
  getFiles: operation<() => LogFileInfo[]>('log-viewer:get-files'),
  getContent: operation<(filePath: string, maxLines?: number) => LogEntry[]>('log-viewer:get-content'),
};
