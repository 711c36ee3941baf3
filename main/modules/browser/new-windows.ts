import type {
  BrowserWindow,
  BrowserWindowConstructorOptions,
  HandlerDetails,
  PostBody,
  WebContents,
  WebPreferences,
} from 'electron';
import { DEFAULT_SECURE_WEB_PREFERENCES } from '#main/utils/web-preferences.ts';
import { applyStealthToWebContents } from './disguise.ts';
import type { LocalFiles } from './local-files.ts';
import { PageConnection } from './page-connection.ts';

const POPUP_FEATURES = /popup|width=|height=|menubar=no|toolbar=no/;
const WEB = /^https?:/i;
/** How often a window without an address is looked at: its page may fill it by itself. */
const LOOK_TIME = 1000;
const ASKED_TO_STAY = 'The page that was left asked to stay: something there may not be saved';
const ONE_IS_OPEN = 'The page asked for one more window, which was refused: the user has to close the other one first';

/** No page takes the keyboard from the user by going somewhere. */
export const FOREIGN_PAGE: WebPreferences = {
  ...DEFAULT_SECURE_WEB_PREFERENCES,
  safeDialogs: true,
  focusOnNavigation: false,
};

const POPUP: BrowserWindowConstructorOptions = {
  width: 600,
  height: 600,
  center: true,
  resizable: true,
  minimizable: false,
  maximizable: false,
  show: false,
  autoHideMenuBar: true,
  webPreferences: FOREIGN_PAGE,
};

/**
 * What a page asks to open. A window opened empty gets its address later, from the page that keeps hold of it. Some pages
 * write "#" for that, which is their own address.
 */
const isEmpty = (url: string, opener: string) =>
  url === '' || url === 'about:blank' || url === `${opener.replace(/#.*/s, '')}#`;

const describeForm = ({ contentType, boundary, data: postData }: PostBody) => ({
  extraHeaders: `content-type: ${contentType}${boundary ? `; boundary=${boundary}` : ''}`,
  postData,
});

/**
 * A page may have one pop-up at a time, for sign-ins and payments, which talk to the page that opened them. It takes the
 * keyboard from nobody who types elsewhere, and goes with the view. Everything else opens in the view itself. `mayLeave`
 * decides when a page asks its user to stay.
 */
export function keepToOneWindow(
  page: WebContents,
  files: LocalFiles,
  tell: (news: string) => void,
  mayLeave = () => true,
) {
  let popup: BrowserWindow | undefined;
  /** The page that opened it has gone, and another one may need the place. */
  let isForgotten = false;
  page.on('did-navigate', () => (isForgotten = true));

  const openHere = async (target: WebContents, { url, referrer, postBody }: HandlerDetails) => {
    if (!WEB.test(url) && !(await files.mayOpen(url))) return;
    await target.loadURL(url, { httpReferrer: referrer, ...(postBody && describeForm(postBody)) });
  };
  const answerFor = (target: WebContents) => {
    target.setWindowOpenHandler((details) => {
      if (target.isDestroyed()) return { action: 'deny' };
      const hasAddress = !isEmpty(details.url, target.getURL());
      if (hasAddress && !POPUP_FEATURES.test(details.features)) {
        void openHere(target, details).catch(() => {}); // the page's events tell how it went
        return { action: 'deny' };
      }
      const isFree = !popup || (isForgotten && target === page);
      if (!isFree || (hasAddress && !WEB.test(details.url))) {
        tell(isFree ? `A window for ${details.url.slice(0, 500)} was refused` : ONE_IS_OPEN);
        return { action: 'deny' };
      }
      return { action: 'allow', overrideBrowserWindowOptions: POPUP };
    });
    target.on('will-prevent-unload', (event) => {
      if (target === page && !mayLeave()) return;
      event.preventDefault();
      tell(ASKED_TO_STAY);
    });
  };

  answerFor(page);
  page.on('did-create-window', (window, { url, disposition }) => {
    popup?.destroy();
    popup = window;
    const show = () => {
      isForgotten = false;
      tell('A window has opened, which only the user can use');
      // A user who has just pressed "Sign in" types on there. While the agent has the browser, they type elsewhere.
      if (page.isFocused() && !PageConnection.ofAgent(page)) window.show();
      else window.showInactive();
    };
    files.admitPage(window.webContents);
    applyStealthToWebContents(window.webContents);
    answerFor(window.webContents);
    window.once('closed', () => {
      if (popup === window) popup = undefined;
    });
    if (!isEmpty(url, page.getURL()) || disposition === 'new-window') return show();
    isForgotten = true; // what nobody sees makes room for the next one
    waitForContent(page, window, url, show);
  });
  page.once('destroyed', () => popup?.destroy());
}

/**
 * A window that opens empty is shown only if its page writes a text into it. If it gets an address instead, that loads in
 * the view, as the address of a link does.
 */
function waitForContent(page: WebContents, { webContents: empty }: BrowserWindow, address: string, show: () => void) {
  // The page's own method waits for a load, which may never come.
  const isFilled = async () =>
    !(WEB.test(address) && empty.getURL() === address) &&
    empty.mainFrame.executeJavaScript('Boolean(document.body?.childElementCount)').catch(() => false);
  const look = async () => {
    if (!(await isFilled()) || empty.isDestroyed()) return;
    clearInterval(timer);
    show();
  };
  const timer = setInterval(() => void look(), LOOK_TIME);
  empty.once('destroyed', () => clearInterval(timer));
  const follow = (event: Electron.Event<Electron.WebContentsWillNavigateEventParams>) => {
    if (event.url === address) return event.preventDefault();
    empty.off('will-navigate', follow);
    clearInterval(timer);
    if (!WEB.test(event.url) || page.isDestroyed()) return show(); // such as a document that the page has made itself
    event.preventDefault();
    void page.loadURL(event.url, { httpReferrer: page.getURL() }).catch(() => {}); // the page's events tell how it went
    setImmediate(() => empty.close());
  };
  empty.on('will-navigate', follow);
}
