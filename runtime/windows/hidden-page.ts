import { WebContents } from '../contents/web-contents.ts';
import { sessions } from '../contents/web-session.ts';
import { BaseWindow, windowEvents } from './base-window.ts';

/** Opens a page that nobody sees, in any window, for what the protocol only does through a page. */
sessions.openHiddenPage = async (session) => {
  const [window] = BaseWindow.all.values();
  const { host } = window ?? (await new Promise<BaseWindow>((resolve) => windowEvents.once('opened', resolve)));
  const contents = new WebContents({ session: session as unknown as Electron.Session });
  const opened = contents.open(host);
  await host.page;
  await host.call('addHidden', contents.element);
  await opened;
  return contents.page;
};
