import { session, type WebContents } from 'electron';
import { EMBEDDED_PAGES } from '#contract/embedded-pages.ts';

/** Pages that ours embed show what others wrote: no bridge, no sign-in of the user, no permission, no window, no file. */
export function admitEmbeddedPages(page: WebContents) {
  page.on('will-attach-webview', (event, preferences, { partition, src }) => {
    if (partition !== EMBEDDED_PAGES || !/^https?:/.test(src ?? '')) return event.preventDefault();
    delete preferences.preload;
    Object.assign(preferences, {
      nodeIntegration: false,
      contextIsolation: true,
      sandbox: true,
      webSecurity: true,
      disableDialogs: true,
    });
  });
}

/** Without this the session would grant whatever a page asks for. */
export function guardEmbeddedPages() {
  const embedded = session.fromPartition(EMBEDDED_PAGES);
  embedded.setPermissionCheckHandler(() => false);
  embedded.setPermissionRequestHandler((_page, _permission, answer) => answer(false));
  embedded.on('will-download', (event) => event.preventDefault());
}
