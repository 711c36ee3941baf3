import { type BaseWindow, dialog, type WebContents } from 'electron';
import { PageConnection } from './page-connection.ts';

/** Electron's own events: the first shows what a page says or asks in a box, the other takes it away with the page. */
const [RUN_DIALOG, CANCEL_DIALOGS] = ['-run-dialog', '-cancel-dialogs'];

interface PageDialog {
  readonly dialogType: string;
  readonly messageText: string;
}
type Show = (question: PageDialog, reply: (isAccepted: boolean, text: string) => void) => unknown;

/**
 * A box takes the keys from the whole window, and while the agent has the browser, its user types elsewhere. So the agent
 * alone hears what a page says, and no Enter that was meant for a message says yes to what the page asks.
 */
export function holdBoxes(page: WebContents, window: BaseWindow) {
  const events: NodeJS.EventEmitter = page;
  const [showBox] = events.listeners(RUN_DIALOG!) as Show[];
  if (!showBox) return;
  const show: Show = async (question, reply) => {
    if (!PageConnection.ofAgent(page)) return showBox.call(page, question, reply);
    if (question.dialogType !== 'confirm') return reply(question.dialogType === 'alert', '');
    const box = new AbortController();
    events.once(CANCEL_DIALOGS!, () => box.abort());
    const options = { message: question.messageText, buttons: ['OK', 'Cancel'], defaultId: 1, cancelId: 1 };
    const { response } = await dialog.showMessageBox(window, { ...options, signal: box.signal });
    return reply(response === 0, '');
  };
  events.removeAllListeners(RUN_DIALOG!);
  events.on(RUN_DIALOG!, show);
}
