import { type BaseWindow, type WebContents, WebContentsView } from 'electron';
import { type BrowserBounds, browserBridge, type OverlayFeedback, type Point } from '#contract/bridge/browser.ts';
import type { Outcome } from '#contract/bridge/outcome.ts';
import { isDev } from '#main/config/env.ts';
import { getPageURL } from '#main/config/routes.ts';
import { failure } from '#main/utils/failure.ts';
import { keepToAppPages } from '#main/utils/keep-to-app-pages.ts';
import { send } from '#main/utils/send.ts';
import { bridgePreferences } from '#main/utils/web-preferences.ts';
import { areSame, BORDER_RADIUS, DEFAULT_BOUNDS, endView, isParked, raise, takeOut } from './view-places.ts';

/** The page goes on in its place in the stack, where nobody sees it. */
const PARKING_PLACE: BrowserBounds = { x: -10_000, y: -10_000, width: 0, height: 0 };
const LEVELS = { debug: 'log', info: 'warn', warning: 'error', error: 'error' } as const;

type FindElement = (selector: string) => Promise<Point>;

/** The pointer goes where the agent acts. What can't be found lies in the middle, as far as the user sees. */
async function pointAtElement(feedback: OverlayFeedback, find?: FindElement): Promise<OverlayFeedback> {
  const { params } = feedback;
  if (!params?.selector || !find) return feedback;
  const position = await find(params.selector).catch(() => params.position);
  return { ...feedback, params: { ...params, position } };
}

/** The transparent page above the agent's browser, which shows what the agent does. */
export class OverlayController {
  readonly #owner: WebContents;
  #window: BaseWindow | undefined;
  #view: WebContentsView | undefined;
  #bounds = DEFAULT_BOUNDS;
  #isVisible = false;
  #lastNews: OverlayFeedback | undefined;

  constructor(owner: WebContents) {
    this.#owner = owner;
  }

  async create(window: BaseWindow, bounds: BrowserBounds): Promise<Outcome> {
    this.destroy();
    this.#window = window;
    this.#bounds = bounds;
    const view = new WebContentsView({ webPreferences: { ...bridgePreferences(), focusOnNavigation: false } });
    this.#view = view;
    view.setBackgroundColor('#00000000');
    view.setBorderRadius(BORDER_RADIUS);
    const page = view.webContents;
    keepToAppPages(page);
    page.on('render-process-gone', () => this.destroy()); // what is left of it would hide the browser
    if (isDev)
      page.on('console-message', ({ level, message }) =>
        send(this.#owner, browserBridge.onLog, { level: LEVELS[level], message }),
      );
    raise(window, view);
    view.setBounds(PARKING_PLACE);
    try {
      await page.loadURL(getPageURL('/browser-overlay'));
    } catch (error) {
      if (this.#view === view) this.destroy();
      return failure(error);
    }
    return this.#view === view ? { success: true } : failure('Overlay not created');
  }

  destroy() {
    endView(this.#window, this.#view);
    this.#view = undefined;
    this.#isVisible = false;
  }

  /** Answers whether the view has come back into its window. */
  setBounds(bounds: BrowserBounds): boolean {
    if (!this.#view || areSame(bounds, this.#bounds)) return false;
    const isBack = isParked(this.#bounds) && !isParked(bounds);
    this.#bounds = bounds;
    if (this.#isVisible) this.#view.setBounds(bounds);
    if (isParked(bounds)) takeOut(this.#window, this.#view);
    else if (isBack) raise(this.#window, this.#view);
    return isBack;
  }

  bringToFront() {
    if (!isParked(this.#bounds)) raise(this.#window, this.#view);
  }

  /** `find` knows where on the page the element lies that the agent has named. */
  async showActionFeedback(news: OverlayFeedback, find?: FindElement): Promise<Outcome> {
    this.#lastNews = news;
    const feedback = await pointAtElement(news, find);
    if (!this.#view) return failure('Overlay not created');
    // The user may have taken the browser over meanwhile, and must not find it covered.
    if (news !== this.#lastNews) return { success: true };
    this.#isVisible = feedback.showOverlay !== false;
    this.#view.setBounds(this.#isVisible ? this.#bounds : PARKING_PLACE);
    if (this.#isVisible)
      await this.#view.webContents.executeJavaScript(
        `globalThis.overlayAPI?.showFeedback?.(${JSON.stringify(feedback)})`,
      );
    return { success: true };
  }
}
