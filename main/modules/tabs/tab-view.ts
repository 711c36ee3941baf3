import { WebContentsView } from 'electron';
import { reviveAfterCrash } from '#main/modules/crashes/revive-page.ts';
import { keepServedPages } from '#main/modules/protocol/keep-served-pages.ts';
import { paintBackground } from '#main/utils/background-color.ts';
import { bridgePreferences } from '#main/utils/web-preferences.ts';
import { keepToAppPages } from '#main/utils/keep-to-app-pages.ts';
import { admitEmbeddedPages } from './embedded-pages.ts';

/** Makes the view of one tab; `onChange` hears of its loading and its title. */
export function createTabView(onChange: () => void): WebContentsView {
  const view = new WebContentsView({
    webPreferences: {
      ...bridgePreferences(),
      webviewTag: true,
      // The agent works on at full speed while the window is minimized or covered.
      backgroundThrottling: false,
    },
  });
  const page = view.webContents;
  paintBackground(view, page);
  page.on('did-start-loading', onChange);
  page.on('did-stop-loading', onChange);
  page.on('page-title-updated', onChange);
  reviveAfterCrash(page);
  keepToAppPages(page, (address) => void page.loadURL(address).catch(() => {}));
  keepServedPages(page);
  admitEmbeddedPages(page);
  return view;
}
