import { contentsEvents } from '../contents/web-contents.ts';
import { dialog } from './dialog.ts';

interface PageDialog {
  readonly dialogType: string;
  readonly messageText: string;
}

/** A page's own alert and confirm, shown as message boxes. As in Electron, prompt gets no answer. */
async function answer({ dialogType, messageText }: PageDialog, reply: (isAccepted: boolean) => void) {
  const buttons = dialogType === 'confirm' ? ['OK', 'Cancel'] : ['OK'];
  const isAsked = dialogType === 'alert' || dialogType === 'confirm';
  const options = { type: 'none', message: messageText, buttons, cancelId: buttons.length - 1 } as const;
  const { response } = isAsked ? await dialog.showMessageBox(options) : { response: 1 };
  reply(response === 0);
}

contentsEvents.on('dialog', (...given: Parameters<typeof answer>) => void answer(...given));
