import type { LogEntry } from '#contract/bridge/log-viewer.ts';

const LINE = /^\[(\d{4}-\d{2}-\d{2} \d{2}:\d{2}:\d{2}(?:\.\d{3})?)\] \[(\w+)\] (.*)$/s;

/** A line without a stamp continues the entry above it; a blank one gives nothing. */
export function parseLogLine(raw: string): LogEntry | undefined {
  if (!raw.trim()) return undefined;
  const [, timestamp = '', level = 'info', message = raw] = LINE.exec(raw) ?? [];
  return { timestamp, level: level.toLowerCase(), message, raw };
}
