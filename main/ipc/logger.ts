import { loggerBridge } from '#contract/bridge/logger.ts';
import type { Done } from '#contract/bridge/outcome.ts';
import { logger, type LogLevel } from '#main/utils/logger.ts';
import { handle } from './handle.ts';

function writing(level: LogLevel) {
  return (_caller: unknown, message: string, data?: unknown): Done => {
    const msg = `[Renderer] ${message}`;
    logger[level](data === undefined ? msg : { msg, data });
    return { success: true };
  };
}

/** Lines of the pages in the shell's log. */
export function setupLoggerIPC() {
  handle(loggerBridge, {
    debug: writing('debug'),
    info: writing('info'),
    warn: writing('warn'),
    error: writing('error'),
  });
}
