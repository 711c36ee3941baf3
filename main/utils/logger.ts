import { readdirSync, statSync, unlinkSync } from 'node:fs';
import { dirname, join } from 'node:path';
import type { LogMessage } from 'electron-log';
// The library's Node edition: its Electron edition would also take lines from any page, foreign ones included.
import log from 'electron-log/node';
import { formatLogData } from './format-log-data.ts';

export type LogLevel = 'debug' | 'info' | 'warn' | 'error';

const MAX_FILE_SIZE = 10 * 1024 * 1024;
const MAX_FILE_AGE = 7 * 24 * 60 * 60 * 1000;

let isStarted = false;
let filePath: string | undefined;

function write(level: LogLevel, value: unknown) {
  if (isStarted) log[level](value);
  else console[level](formatLogData(value));
}

/** The shell's one log. A text is written as it stands; of a record `msg` comes first, the other fields follow as JSON. */
export const logger = {
  debug: (value: unknown) => write('debug', value),
  info: (value: unknown) => write('info', value),
  warn: (value: unknown) => write('warn', value),
  error: (value: unknown) => write('error', value),
};

const twoDigits = (value: number) => String(value).padStart(2, '0');
const dateOf = (time: Date) => `${time.getFullYear()}-${twoDigits(time.getMonth() + 1)}-${twoDigits(time.getDate())}`;
const timeOf = (time: Date) => [time.getHours(), time.getMinutes(), time.getSeconds()].map(twoDigits).join(':');
const millisecondsOf = (time: Date) => String(time.getMilliseconds()).padStart(3, '0');

// The library's own templates would pad the level and read "%" in a text.
function formatWith(stamp: (time: Date) => string) {
  return ({ message }: { message: LogMessage }) =>
    `[${stamp(message.date)}] [${message.level}] ${message.data.map(formatLogData).join(' ')}`;
}
const toFileLine = formatWith((time) => `${dateOf(time)} ${timeOf(time)}.${millisecondsOf(time)}`);
const toTerminalLine = formatWith((time) => `${dateOf(time)} ${timeOf(time)}`);
const toDevelopmentLine = formatWith((time) => `${timeOf(time)}.${millisecondsOf(time)}`);

function deleteOldFiles(folder: string) {
  try {
    for (const name of readdirSync(folder)) {
      if (!name.startsWith('main-') || !name.endsWith('.log')) continue;
      const path = join(folder, name);
      if (Date.now() - statSync(path).mtimeMs > MAX_FILE_AGE) unlinkSync(path);
    }
  } catch {
    // The next start that writes this much tries again; the log goes on.
  }
}

/** Opens the log of this process; until then lines go to the console only. Without a folder no file is written. */
export function startLogging(folder: string | undefined) {
  const { console: terminal, file } = log.transports;
  terminal.level = folder ? 'info' : 'debug';
  terminal.transforms = [(line) => [folder ? toTerminalLine(line) : toDevelopmentLine(line)]];
  file.level = folder ? 'info' : false;
  if (folder) {
    const path = join(folder, `main-${new Date().toISOString().slice(0, 10)}.log`);
    filePath = path;
    file.resolvePathFn = () => path;
    file.transforms = [toFileLine];
    file.maxSize = MAX_FILE_SIZE;
    // A full file keeps its name and grows on, so that the lines of one start stay together.
    file.archiveLogFn = (current) => {
      file.maxSize = 0;
      deleteOldFiles(dirname(current.path));
    };
  }
  // A terminal that was closed refuses every line, and each refusal would be logged there as well, without end.
  for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {});
  log.errorHandler.startCatching({ showDialog: false });
  isStarted = true;
}

/** The current log file; the folder that holds it is the log folder. */
export const getLogFilePath = () => filePath ?? '开发环境不写入日志文件';
