import type { Session } from '../browser/devtools.ts';
import type { Part } from '../part.ts';
import { toAppUrl } from '../server/addresses.ts';

type Entry = { readonly id: number; readonly url: string; readonly title: string };

/** Electron answers at once, so the list is read anew after each navigation. */
export class NavigationHistory implements Part<Electron.NavigationHistory> {
  #entries: Entry[] = [];
  #index = -1;
  /** The entry that was asked for and isn't there yet. As in Chromium, the next step counts from it. */
  #underway: number | undefined;
  #page: Session | undefined;
  /** Each step counts from where the one before it leads. */
  #steps: Promise<unknown> = Promise.resolve();
  readonly #announce: (url: string) => void;
  readonly #isStartPage: (url: string) => boolean;

  constructor(announce: (url: string) => void, isStartPage: (url: string) => boolean) {
    this.#announce = announce;
    this.#isStartPage = isStartPage;
  }

  /** While a page loads, Chromium may still name the one before it: until then what was asked for counts. */
  async refresh(page: Session, isLoaded = true) {
    this.#page = page;
    if (isLoaded) this.#underway = undefined;
    const { currentIndex, entries } = await page.send('Page.getNavigationHistory');
    // Nobody goes back to the page that a view began with
    const hidden = entries.findLastIndex(({ url }: Entry) => this.#isStartPage(url)) + 1;
    this.#entries = entries.slice(hidden).map(({ id, url, title }: Entry) => ({ id, url: toAppUrl(url), title }));
    const underway = this.#entries.findIndex(({ id }) => id === this.#underway);
    this.#index = underway < 0 ? currentIndex - hidden : underway;
  }

  length() {
    return this.#entries.length;
  }
  getActiveIndex() {
    return this.#index;
  }
  getEntryAtIndex(index: number) {
    return this.#entries[index]!;
  }
  getAllEntries() {
    return this.#entries.map(({ url, title }) => ({ url, title }));
  }
  canGoToOffset(offset: number) {
    return this.#entries[this.#index + offset] !== undefined;
  }
  canGoBack() {
    return this.canGoToOffset(-1);
  }
  canGoForward() {
    return this.canGoToOffset(1);
  }
  goToIndex(index: number) {
    const entry = this.#entries[index];
    if (!entry) return;
    this.#announce(entry.url);
    this.#index = index;
    this.#underway = entry.id;
    this.#page?.send('Page.navigateToHistoryEntry', { entryId: entry.id }).catch(() => {}); // it has gone
  }
  goToOffset(offset: number) {
    const go = async () => {
      if (this.#page) await this.refresh(this.#page, false); // what was read last may be one page behind
      this.goToIndex(this.#index + offset);
    };
    this.#steps = this.#steps.then(go).catch(() => {}); // it has gone
  }
  goBack() {
    this.goToOffset(-1);
  }
  goForward() {
    this.goToOffset(1);
  }
  clear() {
    this.#entries = this.#entries.slice(this.#index, this.#index + 1);
    this.#index = this.#entries.length - 1;
    const page = this.#page;
    // An answer from before may still be on its way: the one that comes last is right.
    page
      ?.send('Page.resetNavigationHistory')
      .then(() => this.refresh(page))
      .catch(() => {}); // it has gone
  }
}
