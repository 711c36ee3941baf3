import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { join, normalize, sep } from 'node:path';
import type { LogEntry, LogFileInfo } from '#contract/bridge/log-viewer.ts';
import { parseLogLine } from './parse-log-line.ts';

/** Every log of the folder, newest first. */
export function getLogFiles(folder: string | undefined): LogFileInfo[] {
  if (!folder || !existsSync(folder)) return [];
  try {
    return readdirSync(folder)
      .filter((name) => name.endsWith('.log'))
      .map((name) => {
        const path = join(folder, name);
        const { size, mtime } = statSync(path);
        return { name, path, size, modifiedTime: mtime.toISOString() };
      })
      .toSorted((one, other) => Date.parse(other.modifiedTime) - Date.parse(one.modifiedTime));
  } catch (error) {
    console.error('[LogViewer] Failed to get log files:', error);
    return [];
  }
}

/** The last lines of a log. Only files of the log folder are read. */
export function getLogContent(folder: string | undefined, filePath: string, maxLines = 1000): LogEntry[] {
  const path = normalize(filePath);
  if (!folder || !path.startsWith(folder + sep)) {
    console.error('[LogViewer] Attempted to read file outside log directory:', filePath);
    return [];
  }
  if (!existsSync(path) || maxLines < 1) return [];
  try {
    const lines = readFileSync(path, 'utf8').split('\n').slice(-maxLines);
    return lines.map(parseLogLine).filter((entry) => entry !== undefined);
  } catch (error) {
    console.error('[LogViewer] Failed to read log file:', error);
    return [];
  }
}
