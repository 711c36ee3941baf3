import type { WebContents } from 'electron';
import type { BrowserBounds } from '#contract/bridge/browser.ts';
import type { Outcome } from '#contract/bridge/outcome.ts';
import { getTabController } from '#main/modules/tabs/tab-controller.ts';
import { failure } from '#main/utils/failure.ts';
import { BrowserController } from './browser-controller.ts';
import { OverlayController } from './overlay-controller.ts';

interface BrowserAgentInstance {
  readonly browserController: BrowserController;
  readonly overlayController: OverlayController;
}

/** The agent's browser of each tab, with the overlay above it. */
class BrowserAgentManager {
  readonly #instances = new Map<string, BrowserAgentInstance>();
  readonly #owners = new WeakSet<WebContents>();

  getInstance(tabId: string): BrowserAgentInstance | undefined {
    return this.#instances.get(tabId);
  }

  getOrCreateInstance(tabId: string, owner: WebContents): BrowserAgentInstance {
    const existing = this.#instances.get(tabId);
    if (existing) return existing;
    const instance = {
      // The agent finds an empty page then, and can go on.
      browserController: new BrowserController(owner, (bounds) => void this.create(tabId, owner, bounds)),
      overlayController: new OverlayController(owner),
    };
    this.#instances.set(tabId, instance);
    this.#watchOwner(tabId, owner);
    return instance;
  }

  /** A page that starts anew knows nothing of its browser, which would lie over it for ever. */
  #watchOwner(tabId: string, owner: WebContents) {
    if (this.#owners.has(owner)) return;
    this.#owners.add(owner);
    owner.on('did-navigate', () => this.destroyInstance(tabId));
    owner.on('render-process-gone', () => this.destroyInstance(tabId));
  }

  async create(tabId: string, owner: WebContents, bounds: BrowserBounds): Promise<Outcome> {
    const window = getTabController().getParentWindow();
    if (!window) return failure('Main window not found');
    const answer = await this.getOrCreateInstance(tabId, owner).browserController.create(window, bounds);
    this.restack();
    return answer;
  }

  async createOverlay(tabId: string, bounds: BrowserBounds): Promise<Outcome> {
    const window = getTabController().getParentWindow();
    if (!window) return failure('Main window not found');
    const instance = this.#instances.get(tabId);
    if (!instance) return failure('Browser agent not created');
    const created = instance.overlayController.create(window, bounds);
    this.restack();
    return created;
  }

  updateBounds(tabId: string, bounds: BrowserBounds) {
    const { browserController, overlayController } = this.#instances.get(tabId) ?? {};
    const areBack = [browserController?.setBounds(bounds), overlayController?.setBounds(bounds)];
    if (areBack.includes(true)) this.restack();
  }

  /** A view that is added lies on top: the tab that the user sees has to come up again, with its own views. */
  restack() {
    getTabController().bringActiveTabToFront();
    this.raiseViews(getTabController().getActiveTabId());
  }

  raiseViews(tabId: string | null) {
    const { browserController, overlayController } = this.#instances.get(tabId ?? '') ?? {};
    browserController?.bringToFront();
    overlayController?.bringToFront();
  }

  destroyInstance(tabId: string) {
    const { browserController, overlayController } = this.#instances.get(tabId) ?? {};
    this.#instances.delete(tabId);
    browserController?.destroy();
    overlayController?.destroy();
  }
}

let manager: BrowserAgentManager | undefined;
export const getBrowserAgentManager = () => (manager ??= new BrowserAgentManager());
