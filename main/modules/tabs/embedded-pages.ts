import { session, type WebContents } from 'electron';
import { EMBEDDED_PAGES } from '#contract/embedded-pages.ts';
import { grantNothing } from '#main/modules/permissions/permissions.ts';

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

export function guardEmbeddedPages() {
  const embedded = session.fromPartition(EMBEDDED_PAGES);
  grantNothing(embedded);
  embedded.on('will-download', (event) => event.preventDefault());
}
