import { type IpcMainEvent, type IpcMainInvokeEvent, ipcMain, type WebContents } from 'electron';
import type { Handlers, Operation } from '#contract/bridge/table.ts';
import { isAppPage } from '#main/config/routes.ts';
import { failure } from '#main/utils/failure.ts';
import { logger } from '#main/utils/logger.ts';

type Handler = (caller: WebContents, ...args: unknown[]) => unknown;

/** A frame inside a page shows what others wrote, and a page that navigated away is no longer ours. */
function isOwnPage({ senderFrame }: IpcMainEvent | IpcMainInvokeEvent): boolean {
  return senderFrame !== null && senderFrame.parent === null && isAppPage(senderFrame.url);
}

/**
 * Answers the operations of one domain. What a handler throws is logged here, once, and answered as a failure;
 * where answers are bare records that a page could take for stored data, `onFailure` "reject" fails the call instead.
 */
export function handle<Table extends object>(
  table: Table,
  handlers: Handlers<Table, WebContents>,
  onFailure: 'answer' | 'reject' = 'answer',
) {
  for (const [name, handler] of Object.entries(handlers as object) as [string, Handler][]) {
    const { channel } = (table as Record<string, Operation<Handler>>)[name]!;
    ipcMain.handle(channel, async (event, ...args: unknown[]) => {
      if (!isOwnPage(event)) throw new Error('Only pages of this application are answered');
      try {
        return await handler(event.sender, ...args);
      } catch (error) {
        logger.error({ msg: `[IPC] ${channel} failed:`, error });
        if (onFailure === 'reject') throw error;
        return failure(error);
      }
    });
  }
}

/** Answers the one query that a loading page waits for; a page that is not ours gets null, and no bridge. */
export function handleSync(channel: string, answer: () => string) {
  ipcMain.on(channel, (event) => {
    event.returnValue = isOwnPage(event) ? answer() : null;
  });
}
