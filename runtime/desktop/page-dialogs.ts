import { contentsEvents } from '../contents/web-contents.ts';
import type { HostEvent } from '../pages/host-page.ts';
import type { HostWindow } from '../windows/host-window.ts';
import { dialog } from './dialog.ts';

/** A page's own alert and confirm, shown as message boxes. As in Electron, prompt gets no answer. */
async function answer(host: HostWindow, { request, kind, text }: Extract<HostEvent, { type: 'dialog' }>) {
  const buttons = kind === 'confirm' ? ['OK', 'Cancel'] : ['OK'];
  const isAsked = kind === 'alert' || kind === 'confirm';
  const options = { type: 'none', message: text, buttons, cancelId: buttons.length - 1 } as const;
  const { response } = isAsked ? await dialog.showMessageBox(options) : { response: 1 };
  await host.call('answer', request, response === 0 ? 'ok' : 'cancel');
}

contentsEvents.on('dialog', (host: HostWindow, event: Extract<HostEvent, { type: 'dialog' }>) => {
  answer(host, event).catch(() => {}); // the window has gone
});
