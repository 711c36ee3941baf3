import { EventEmitter } from 'node:events';
import { readFileSync } from 'node:fs';
import type { Params, Session } from '../browser/devtools.ts';
import { engine } from '../browser/engine.ts';
import { until } from '../browser/until.ts';
import { NativeImage } from '../images/native-image.ts';
import type { KeyReport } from '../pages/browser-keys.ts';
import { documentScripts, PRELOAD_WORLD } from '../pages/document-scripts.ts';
import type { HostEvent, NewWindowEvent } from '../pages/host-page.ts';
import type { Part } from '../part.ts';
import { fileUrl, isFileInDisguise, startPageFor, toAppUrl, toBrowserUrl } from '../server/addresses.ts';
import type { Rgba } from '../windows/color.ts';
import type { HostWindow } from '../windows/host-window.ts';
import { Debugger } from './debugger.ts';
import { findFilePaths } from './file-paths.ts';
import { inTurn, keepKey, needsFocus } from './focus-turns.ts';
import { answerOf, keepFrameFocus } from './frame-focus.ts';
import { AUTO_ATTACH, FrameTree, type FrameRecord } from './frame-tree.ts';
import { toInputCommand } from './input-commands.ts';
import { NavigationHistory } from './navigation-history.ts';
import { describeBrowser, pageProcess } from './page-facts.ts';
import { PageMessages } from './page-messages.ts';
import { PausedRequests } from './paused-requests.ts';
import { routingIdOf, WebFrameMain } from './web-frame-main.ts';
import { sessions, type WebSession } from './web-session.ts';

type WindowOpenHandler = Parameters<Electron.WebContents['setWindowOpenHandler']>[0];
type HostListener<Type extends HostEvent['type']> = (event: Extract<HostEvent, { type: Type }>) => void;

/** Emits 'open' for each view that has got its page, 'unhandled-key', 'open-window' and 'dialog'. */
export const contentsEvents = new EventEmitter();

/** A view's page: a `<controlledframe>` in a window's host page, and a DevTools session of its own. */
export class WebContents extends EventEmitter implements Part<Electron.WebContents> {
  static readonly #all = new Map<number, WebContents>();
  static #lastId = 0;
  static focused: WebContents | undefined;
  static #nextFocused: WebContents | undefined;

  readonly id = ++WebContents.#lastId;
  readonly preferences: Electron.WebPreferences;
  readonly webSession: WebSession;
  readonly frameTree = new FrameTree();
  /** The same events for the runtime itself, as the application may remove all listeners of its own. */
  readonly signals = new EventEmitter().setMaxListeners(0);
  /** Everything waits for this: a view has no page until it is added to a window. */
  readonly page: Promise<Session>;
  #setPage!: (page: Session) => void;
  readonly #requests = new PausedRequests();
  readonly #messages = new PageMessages(this, this.#requests);
  readonly #debugger = new Debugger(this, () => WebContents.focused);
  readonly #history = new NavigationHistory(
    (url) => this.#expectNavigation(url),
    (url) => this.#isStartPage(url),
  );
  /** Something has been painted that a person can see. */
  hasContent = false;
  #target: string | undefined;
  #host: HostWindow | undefined;
  #frame = new WebFrameMain(this, { id: '', parentId: undefined, url: '', name: '' });
  #url = '';
  #title = '';
  #isLoading = false;
  #isWaitingForResponse = false;
  #lastLoad = 0;
  #isDestroyed = false;
  #isCrashed = false;
  #isMuted = false;
  #isThrottled: boolean;
  #areDevToolsOpen = false;
  #hasOwnHistory = false;
  /** What a view begins with is nobody's page: nobody hears how it loads. */
  #isOnStartPage = false;
  #isHeldBack = false;
  #zoomFactor = 1;
  /** The address that the application, not the page, has asked for. */
  #requestedUrl: string | undefined;
  #userAgent: string | undefined;
  #background: Rgba = { r: 255, g: 255, b: 255, a: 1 };
  #windowOpenHandler: WindowOpenHandler | undefined;
  /** Keys on their way from the application's DevTools session. */
  readonly #privateKeys: (string | undefined)[] = [];
  /** Synthetic input is sent in turn, although each event may have to wait for the focus. */
  #input: Promise<unknown> = Promise.resolve();

  constructor(preferences: Electron.WebPreferences = {}) {
    super();
    this.setMaxListeners(0);
    this.preferences = preferences;
    this.#isThrottled = preferences.backgroundThrottling !== false;
    const given = preferences.session as unknown as WebSession | undefined;
    this.webSession = given ?? sessions.fromPartition(preferences.partition ?? '');
    this.page = new Promise((resolve) => (this.#setPage = resolve));
    WebContents.#all.set(this.id, this);
    this.#requests.set('navigation', [{ resourceType: 'Document' }], (request, page) => this.#judge(request, page));
    // Electron's own listener, too, is one that an application can take away.
    this.on('-run-dialog', (dialog, reply) => contentsEvents.emit('dialog', dialog, reply));
  }

  override emit(name: string, ...args: unknown[]) {
    this.signals.emit(name, ...args);
    return super.emit(name, ...args);
  }

  static getAllWebContents() {
    return [...WebContents.#all.values()];
  }
  static fromId(id: number) {
    return WebContents.#all.get(id);
  }
  static fromDevToolsTargetId(targetId: string) {
    return WebContents.getAllWebContents().find((contents) => contents.#target === targetId);
  }
  static getFocusedWebContents() {
    return WebContents.focused ?? null;
  }

  get element() {
    return { id: `view-${this.id}`, partition: this.webSession.partition, startPage: startPageFor(this.#url) };
  }
  get targetId() {
    return this.#target;
  }
  get hostWindow() {
    return this.#host;
  }
  get session() {
    return this.webSession as unknown as Electron.Session;
  }
  get mainFrame() {
    return this.#frame as unknown as Electron.WebFrameMain;
  }
  findFrame(id: string) {
    const frame = this.frameTree.find(id);
    return frame ? (new WebFrameMain(this, frame) as unknown as Electron.WebFrameMain) : null;
  }
  get ipc() {
    return this.#messages.ipc as unknown as Electron.IpcMain;
  }
  get debugger() {
    return this.#debugger as unknown as Electron.Debugger;
  }
  get navigationHistory() {
    return this.#history as unknown as Electron.NavigationHistory;
  }

  /** Called before the host page makes the element; the first time counts. */
  async open(host: HostWindow) {
    if (this.#host) return;
    this.#host = host;
    this.#isOnStartPage = true;
    const browser = await engine.browser;
    await this.#prepare(await browser.attachView(this.element.id), host);
  }

  /** Called for a page that another one has opened, and that has loaded something already. */
  async openAttached(host: HostWindow, opener: WebContents) {
    this.#host = host;
    const browser = await engine.browser;
    const page = await browser.attachOpenedView(opener.#target!);
    this.#hasOwnHistory = true;
    await this.#prepare(page, host);
    const { frameTree } = await page.send('Page.getFrameTree');
    const { url } = frameTree.frame;
    if (this.#url || url === 'about:blank') return;
    this.#setUrl(toAppUrl(url));
    this.emit('did-navigate', {}, this.#url, 200, 'OK');
  }

  /**
   * Chromium ends a page's hold on a window that it has opened as soon as a host page other than the opener's takes it.
   * One that was opened empty is of no use without: the opener's host page keeps it, and its addresses load here.
   */
  async followHold(opener: WebContents, request: number) {
    const host = opener.hostWindow!;
    const { id } = this.element;
    const onAddress = (event: Extract<HostEvent, { type: 'address' }>) => {
      if (event.id !== id || this.#isDestroyed) return;
      const url = toAppUrl(event.url);
      if (isFileInDisguise(event.url) && !opener.getURL().startsWith('file:')) return;
      if (this.#emitNavigation('will-navigate', url, true)) return;
      this.loadURL(url, { httpReferrer: opener.getURL() }).catch(() => {}); // its events tell how it went
    };
    const onClose = (event: { id: string }) => event.id === id && this.close();
    host.on('address', onAddress).on('close', onClose);
    this.signals.once('destroyed', () => {
      host.off('address', onAddress).off('close', onClose);
      host.call('remove', id).catch(() => {}); // gone with its window
    });
    await host.call('keepHold', request, { id, partition: opener.element.partition });
  }

  async #prepare(page: Session, host: HostWindow) {
    const { devtools } = await engine.browser;
    this.#target = page.targetId;
    this.#messages.follow(page);
    this.frameTree.follow(page, (targetId, sessionId) => this.#judgeFrame(devtools.adopt(targetId, sessionId)));
    this.#listenToPage(page);
    this.#listenToHost(host);

    const preload = this.preferences.preload && readFileSync(this.preferences.preload, 'utf8');
    const settings = { syncPath: this.#messages.syncPath, process: pageProcess() };
    const scripts = documentScripts(preload, settings, this.getBackgroundThrottling());
    await Promise.all([
      page.send('Page.enable'),
      page.send('Runtime.enable'),
      ...['sendToMain', 'reportKey', 'reportTitle', 'askForPaths'].map((name) =>
        page.send('Runtime.addBinding', { name, executionContextName: PRELOAD_WORLD }),
      ),
      ...scripts.map((script) => page.send('Page.addScriptToEvaluateOnNewDocument', script)),
      page.send('Emulation.setDefaultBackgroundColorOverride', { color: this.#background }),
      page.send('Emulation.setUserAgentOverride', describeBrowser(this.getUserAgent())),
      page.send('Page.setLifecycleEventsEnabled', { enabled: true }),
      page.send('Target.setAutoAttach', AUTO_ATTACH),
      this.#requests.open(page),
      this.webSession.addPage(this, page, this.#requests),
    ]);
    if (this.#isOnStartPage) await this.#waitForStartPage(page);
    this.#setPage(page);
    contentsEvents.emit('open', this);
  }

  /** Chromium loads a page that overtakes the first one twice, and tells neither that it has come nor its address. */
  #waitForStartPage(page: Session) {
    return until('start page', async () => {
      if (this.#isDestroyed) return true;
      const { frameTree } = await page.send('Page.getFrameTree');
      const { url, urlFragment = '' } = frameTree.frame;
      return this.#isStartPage(url + urlFragment);
    });
  }

  #listenToPage(page: Session) {
    const isMain = (frameId: string) => frameId === page.targetId;
    const isShown = () => !this.#isOnStartPage;
    page.on('closed', () => this.#setDestroyed());
    page.on('Page.frameStartedLoading', ({ frameId }) => {
      if (isMain(frameId) && isShown()) this.#setLoading(true);
    });
    page.on('Page.frameStoppedLoading', ({ frameId }) => {
      if (!isMain(frameId) || !isShown()) return;
      this.#setLoading(false);
      void this.#refreshHistory(page); // what it told while the page loaded lags one page behind
    });
    this.frameTree.on('loaded', (frame: FrameRecord) => {
      if (isShown()) this.emit('did-frame-finish-load', {}, isMain(frame.id), 1, routingIdOf(frame));
    });
    page.on('Page.frameStartedNavigating', ({ frameId, url, navigationType }) => {
      if (navigationType === 'sameDocument' || this.#isStartPage(url)) return;
      if (isMain(frameId)) this.#isWaitingForResponse = true;
      this.#emitNavigation('did-start-navigation', toAppUrl(url), isMain(frameId));
    });
    this.frameTree.on('navigated', ({ id, url }: FrameRecord) => {
      if (!isMain(id)) return this.emit('did-frame-navigate', {}, url, 200, 'OK', false, 1, 1);
      if (this.#isStartPage(url)) return;
      if (this.#isOnStartPage) this.#setLoading(true);
      this.#isOnStartPage = false;
      this.#isWaitingForResponse = false;
      this.#isCrashed = false;
      if (url.startsWith('chrome-error:')) return; // the address stays that of the page that can't be shown
      this.#setUrl(url);
      this.#title = '';
      void this.#refreshHistory(page, false);
      this.emit('did-navigate', {}, url, 200, 'OK');
    });
    page.on('Page.navigatedWithinDocument', ({ frameId, url }) => {
      if (isMain(frameId)) this.#setUrl(toAppUrl(url));
      void this.#refreshHistory(page);
      this.emit('did-navigate-in-page', {}, toAppUrl(url), isMain(frameId), 1, 1);
    });
    page.on('Page.javascriptDialogOpening', ({ type }) => {
      if (type === 'beforeunload') this.#askWhetherToLeave();
    });
    page.on('Page.domContentEventFired', () => isShown() && this.emit('dom-ready', {}));
    page.on('Page.loadEventFired', () => isShown() && this.emit('did-finish-load', {}));
    page.on('Page.lifecycleEvent', ({ frameId, name }) => {
      if (!isMain(frameId) || !isShown()) return;
      if (name === 'firstPaint') this.emit('first-paint');
      if (name === 'firstContentfulPaint') this.hasContent = true;
    });
    page.on('Runtime.bindingCalled', ({ name, payload, executionContextId }) => {
      if (name === 'reportKey') this.#handleKey(JSON.parse(payload));
      if (name === 'reportTitle') this.#setTitle(payload);
      if (name === 'askForPaths') findFilePaths(page, executionContextId, JSON.parse(payload)).catch(() => {}); // it has gone
    });
    page.on('Runtime.consoleAPICalled', ({ type, args, stackTrace }) => {
      const text = args.map((arg: Params) => arg['value'] ?? arg['description'] ?? arg['type']).join(' ');
      this.#emitConsoleMessage(type, text, stackTrace?.callFrames[0]);
    });
    page.on('Runtime.exceptionThrown', ({ exceptionDetails: details }) => {
      this.#emitConsoleMessage('error', details.exception?.description ?? details.text, details);
    });
  }

  #listenToHost(host: HostWindow) {
    const on = <Type extends HostEvent['type']>(type: Type, listener: HostListener<Type>) =>
      host.on(type, (event) => {
        if (event.id === this.element.id) listener(event);
      });
    on('focus', () => this.#setFocused());
    on('close', () => this.close());
    on('new-window', (event) => this.#answerNewWindow(host, event));
    on('permission', (event) => void this.#answerPermission(host, event).catch(logError));
    on('dialog', ({ request, kind: dialogType, text: messageText }) => {
      const reply = (isAccepted: boolean) =>
        void host.call('answer', request, isAccepted ? 'ok' : 'cancel').catch(() => {}); // the window has gone
      this.emit('-run-dialog', { dialogType, messageText }, reply);
    });
    on('abort', ({ url, code, reason, isTopLevel }) => {
      this.emit('did-fail-load', {}, code, reason, toAppUrl(url), isTopLevel, 1, 1);
    });
    on('exit', ({ reason }) => {
      this.#isCrashed = true;
      this.emit('render-process-gone', {}, { reason: reason === 'killed' ? 'killed' : 'crashed', exitCode: 1 });
    });
  }

  async loadURL(url: string, options: Electron.LoadURLOptions = {}) {
    this.#url = url;
    if (url === 'about:blank' && !this.#host) return this.#finishBlankPage();
    this.#setLoading(true);
    const page = await this.page;
    if (options.userAgent) this.setUserAgent(options.userAgent);
    const address = toBrowserUrl(url);
    this.#expectNavigation(url);
    const isFirst = !this.#hasOwnHistory;
    this.#hasOwnHistory = true;
    const load = ++this.#lastLoad;
    let isRefused = false;
    let hasFailed = false;
    const finished = this.#nextLoad((failedUrl) => isRefused || failedUrl === url);
    finished.catch(() => (hasFailed = true));
    const { httpReferrer } = options;
    const referrer = typeof httpReferrer === 'string' ? httpReferrer : httpReferrer?.url;
    const { errorText, loaderId } = await page.send('Page.navigate', { url: address, referrer });
    isRefused = errorText !== undefined;
    if (isRefused && load === this.#lastLoad) this.#setLoading(false);
    if (isRefused && !hasFailed) this.#expectFailure(errorText, url);
    if (isRefused || loaderId) await finished;
    await this.#refreshHistory(page);
    if (isFirst) this.#history.clear(); // nobody goes back to about:blank
  }

  /** It is what a view shows by itself as soon as a window holds it. */
  #finishBlankPage() {
    for (const name of ['did-start-loading', 'did-navigate', 'did-finish-load', 'did-stop-loading'])
      this.emit(name, {}, this.#url, 200, 'OK');
  }

  /** The host page reports the failure with its number, a moment later. For some it never does. */
  #expectFailure(errorText: string, url: string) {
    const code = errorText.replace('net::', '');
    const fail = () => this.emit('did-fail-load', {}, code === 'ERR_ABORTED' ? -3 : -2, code, url, true, 1, 1);
    const timer = setTimeout(fail, 1000);
    this.signals.once('did-fail-load', () => clearTimeout(timer));
  }

  /** The page before may still finish or fail, and one that tells of a failure finishes too: none of it counts. */
  #nextLoad(isOurs: (failedUrl: string) => boolean) {
    return new Promise<void>((resolve, reject) => {
      let isHere = false;
      const settle = (act: () => void) => {
        for (const [name, listener] of listeners) this.signals.off(name, listener);
        act();
      };
      const onFail = (_event: unknown, errno: number, code: string, url: string, isMainFrame: boolean) => {
        if (!isMainFrame || !(isHere || isOurs(url))) return;
        const error = new Error(`${code} (${errno}) loading '${url}'`);
        settle(() => reject(Object.assign(error, { code, errno, url })));
      };
      /** Also Electron says so of a page that goes on to another one by itself before it has loaded. */
      const onStart = (_event: unknown, url: string, _isSameDocument: boolean, isMainFrame: boolean) =>
        isHere && !isOurs(url) && onFail(_event, -3, 'ERR_ABORTED', url, isMainFrame);
      const listeners = [
        ['did-navigate', () => (isHere = true)],
        ['did-start-navigation', onStart],
        ['did-finish-load', () => isHere && settle(resolve)],
        ['did-fail-load', onFail],
        ['destroyed', () => settle(resolve)],
      ] as const;
      for (const [name, listener] of listeners) this.signals.on(name, listener);
    });
  }

  loadFile(file: string, { query, search = '', hash = '' }: Electron.LoadFileOptions = {}) {
    const url = new URL(fileUrl(file));
    url.search = query ? String(new URLSearchParams(query)) : search;
    url.hash = hash;
    return this.loadURL(url.href);
  }

  getURL() {
    return this.#url;
  }
  /** As in Electron, a page without a title goes by its address. */
  getTitle() {
    return this.#title || this.#url.replace(/^http:\/\//, '');
  }
  isLoading() {
    return this.#isLoading;
  }
  isLoadingMainFrame() {
    return this.#isLoading;
  }
  isWaitingForResponse() {
    return this.#isWaitingForResponse;
  }
  isDestroyed() {
    return this.#isDestroyed;
  }
  isCrashed() {
    return this.#isCrashed;
  }
  isFocused() {
    return WebContents.focused === this;
  }
  getType() {
    return 'window' as const;
  }

  #isStartPage(url: string) {
    return url.endsWith(`#${this.element.id}`);
  }

  /** Only what a page begins by itself can be stopped. */
  #expectNavigation(url: string) {
    this.#requestedUrl = isFileInDisguise(url) ? undefined : toBrowserUrl(url).replace(/#.*/s, '');
  }

  reload() {
    this.#expectNavigation(this.#url);
    this.callElement('reload').catch(logError);
  }
  reloadIgnoringCache() {
    this.reload();
  }
  stop() {
    this.callElement('stop').catch(logError);
  }

  close() {
    if (this.#isDestroyed) return;
    this.#host?.call('remove', this.element.id).catch(() => {}); // gone with its window
    this.#setDestroyed();
  }

  /** Whether its window may close: a page that somebody has touched is asked, and the application may overrule it. */
  async mayClose() {
    if (this.#isDestroyed) return true;
    const page = await Promise.race([this.page, Promise.resolve(undefined)]); // one that is still opening is not asked
    if (!page || !(await answerOf(page, page.evaluate(refusesToLeave)))) return true;
    let mayLeave = false;
    this.emit('will-prevent-unload', { preventDefault: () => void (mayLeave = true) });
    return mayLeave;
  }

  /** Keys go to the view that has the focus, even if another view's session sends them. */
  async takeFocus() {
    const passOn = await this.keepFrameFocus();
    await this.#host?.call('focus', this.element.id);
    await passOn();
    this.#setFocused();
  }
  async keepFrameFocus() {
    return keepFrameFocus(await this.page, this.frameTree);
  }
  /** Of several calls in a row the last one counts, so that no key goes astray between them. */
  focus() {
    WebContents.#nextFocused = this;
    this.#setFocused();
    const take = async () => {
      if (WebContents.#nextFocused === this) await this.takeFocus();
    };
    this.page.then(() => inTurn(take)).catch(logError);
  }

  async allowKey(key: string | null) {
    const contextId = this.#messages.preloadWorld;
    if (contextId === undefined) return;
    const page = await this.page;
    await answerOf(page, page.run(`allowedKey = ${JSON.stringify(key)}`, { contextId })); // another document may have come
  }

  /** Calls a method of the view's element in the host page. */
  async callElement(method: string, ...args: unknown[]) {
    await this.page;
    return this.#host!.call('call', this.element.id, method, ...args);
  }

  downloadURL(url: string) {
    const code = `Object.assign(document.createElement('a'), { href: ${JSON.stringify(toBrowserUrl(url))}, download: '' }).click()`;
    this.executeJavaScript(code, true).catch(logError);
  }
  forcefullyCrashRenderer() {
    this.#send('Page.crash', {}); // never answered
  }

  /** Some commands mean another thing for a view than for a whole tab. */
  async adaptCommand({ method, params }: { method: string; params: Params }) {
    if (needsFocus(method)) await inTurn(() => this.takeFocus()).catch(() => {}); // it has gone
    if (method === 'Page.navigate') this.#expectNavigation(params['url']);
    if (method !== 'Page.reload') return { method, params };
    this.#expectNavigation(this.#url);
    return { method: 'Runtime.evaluate', params: { expression: 'location.reload()' } };
  }

  setUserAgent(userAgent: string) {
    this.#userAgent = userAgent;
    this.#send('Emulation.setUserAgentOverride', describeBrowser(userAgent));
  }
  getUserAgent() {
    return this.#userAgent ?? this.webSession.getUserAgent();
  }
  get userAgent() {
    return this.getUserAgent();
  }
  set userAgent(userAgent) {
    this.setUserAgent(userAgent);
  }

  setBackground(color: Rgba) {
    this.#background = color;
    this.#send('Emulation.setDefaultBackgroundColorOverride', { color });
  }

  get zoomFactor() {
    return this.#zoomFactor;
  }
  set zoomFactor(factor) {
    this.#zoomFactor = factor;
    this.callElement('setZoom', factor).catch(logError);
  }
  getZoomFactor() {
    return this.#zoomFactor;
  }
  setZoomFactor(factor: number) {
    this.zoomFactor = factor;
  }
  getZoomLevel() {
    return Math.log(this.#zoomFactor) / Math.log(1.2);
  }
  setZoomLevel(level: number) {
    this.zoomFactor = 1.2 ** level;
  }

  isAudioMuted() {
    return this.#isMuted;
  }
  setAudioMuted(isMuted: boolean) {
    this.#isMuted = isMuted;
    this.callElement('setAudioMuted', isMuted).catch(logError);
  }
  // Chromium is started without it. Pages that Electron would throttle at least hear when nobody sees them
  setBackgroundThrottling(isThrottled: boolean) {
    this.#isThrottled = isThrottled;
  }
  getBackgroundThrottling() {
    return this.#isThrottled;
  }

  // There is no window for them here: whoever needs them connects to the DevTools endpoint
  openDevTools() {
    this.#setDevTools(true);
  }
  closeDevTools() {
    this.#setDevTools(false);
  }
  toggleDevTools() {
    this.#setDevTools(!this.#areDevToolsOpen);
  }
  isDevToolsOpened() {
    return this.#areDevToolsOpen;
  }
  #setDevTools(areOpen: boolean) {
    if (this.#areDevToolsOpen === areOpen) return;
    this.#areDevToolsOpen = areOpen;
    this.emit(areOpen ? 'devtools-opened' : 'devtools-closed');
  }

  async executeJavaScript(code: string, userGesture = false) {
    const page = await this.page;
    if (this.#isLoading) await new Promise((resolve) => this.once('did-stop-loading', resolve));
    return page.run(code, { userGesture });
  }

  async insertCSS(css: string) {
    const key = `runtime-css-${crypto.randomUUID()}`;
    const page = await this.page;
    await page.evaluate(addStyle, key, css);
    return key;
  }
  async removeInsertedCSS(key: string) {
    const page = await this.page;
    await page.evaluate((id) => document.getElementById(id)?.remove(), key);
  }

  /** A view that nobody can see never paints, so it is shown below all others for the moment. */
  async capturePage(area?: Electron.Rectangle) {
    const page = await this.page;
    if (this.#host!.isMinimized) return new NativeImage().forElectron();
    const style = await this.#host!.call('reveal', this.element.id);
    try {
      const clip = area && { ...area, scale: 1 };
      const { data } = await page.send('Page.captureScreenshot', { format: 'png', clip });
      return new NativeImage(Buffer.from(data, 'base64')).forElectron();
    } finally {
      if (style !== undefined) await this.#host!.call('restyle', this.element.id, style);
    }
  }

  sendInputEvent(event: Electron.MouseInputEvent | Electron.MouseWheelInputEvent | Electron.KeyboardInputEvent) {
    this.#queueInput(toInputCommand(event)).catch(logError);
  }
  insertText(text: string) {
    return this.#queueInput({ method: 'Input.insertText', params: { text } });
  }
  async #queueInput(command: { method: string; params: Params }) {
    const send = async () => {
      const page = await this.page;
      const { method, params } = await this.adaptCommand(command);
      await page.send(method, params);
    };
    const sent = this.#input.then(send);
    this.#input = sent.catch(() => {}); // the next event has its own chance
    await sent;
  }

  undo = () => this.#edit('undo');
  redo = () => this.#edit('redo');
  cut = () => this.#edit('cut');
  copy = () => this.#edit('copy');
  paste = () => this.#edit('paste');
  delete = () => this.#edit('delete');
  selectAll = () => this.#edit('selectAll');
  #edit(command: string) {
    const key = { type: 'rawKeyDown', commands: [command] };
    this.#queueInput({ method: 'Input.dispatchKeyEvent', params: key }).catch(logError);
  }

  send(channel: string, ...args: unknown[]) {
    this.#messages.send(channel, args);
  }

  /** A preload script may speak before its navigation is reported. */
  frameAt(browserUrl: string, isCurrent: boolean) {
    const url = toAppUrl(browserUrl);
    if (isCurrent && !this.#isStartPage(url)) this.#setUrl(url);
    return isCurrent ? this.#frame : new WebFrameMain(this, { id: '', parentId: undefined, url, name: '' });
  }

  #setUrl(url: string) {
    this.#url = url;
    if (this.#frame.url !== url)
      this.#frame = new WebFrameMain(this, { id: this.#target!, parentId: undefined, url, name: '' });
  }
  #setTitle(title: string) {
    if (title === this.#title) return;
    this.#title = title;
    this.emit('page-title-updated', { preventDefault: () => {} }, this.getTitle(), title !== '');
  }
  #setLoading(isLoading: boolean) {
    if (!isLoading) this.#isWaitingForResponse = false;
    if (this.#isLoading === isLoading) return;
    this.#isLoading = isLoading;
    this.emit(isLoading ? 'did-start-loading' : 'did-stop-loading', {});
  }
  #setFocused() {
    const before = WebContents.focused;
    if (before === this) return;
    WebContents.focused = this;
    before?.emit('blur', {});
    this.emit('focus', {});
  }
  #setDestroyed() {
    if (this.#isDestroyed) return;
    this.#isDestroyed = true;
    if (WebContents.focused === this) WebContents.focused = undefined;
    WebContents.#all.delete(this.id);
    this.emit('destroyed');
  }
  async #refreshHistory(page: Session, isLoaded = true) {
    await this.#history.refresh(page, isLoaded).catch(() => {}); // the page has gone
  }
  #send(method: string, params: Params) {
    this.page.then((page) => page.send(method, params)).catch(() => {}); // the page has gone
  }

  /** No menu hears of such a key, whatever the page makes of it. */
  async keepToPage(key: string | undefined, send: () => Promise<Params>) {
    this.#privateKeys.push(key);
    try {
      const answer = await send();
      // By its next answer the page has also said which keys it got.
      await this.page.then((page) => page.send('Runtime.evaluate', { expression: '0' })).catch(() => {});
      return answer;
    } finally {
      this.#privateKeys.splice(this.#privateKeys.indexOf(key), 1);
    }
  }

  /** The page has had the key already, so the application can no longer keep it back. */
  #handleKey(report: KeyReport) {
    if (report.isAstray) return keepKey(report, WebContents.focused);
    if (this.#privateKeys.includes(report.key)) return;
    if (report.isUnhandled) contentsEvents.emit('unhandled-key', report);
    else this.emit('before-input-event', { preventDefault: () => {} }, { ...report, isComposing: false, location: 0 });
  }

  #emitConsoleMessage(type: string, message: string, { url: sourceId = '', lineNumber = 0 }: Params = {}) {
    const [number, level] = CONSOLE_LEVELS[type] ?? [1, 'info'];
    const event = { message, level, lineNumber, sourceId, frame: this.mainFrame };
    this.emit('console-message', event, number, message, lineNumber, sourceId);
  }

  setWindowOpenHandler(handler: WindowOpenHandler) {
    this.#windowOpenHandler = handler;
  }

  #answerNewWindow(host: HostWindow, event: NewWindowEvent) {
    const disposition = DISPOSITIONS[event.disposition] ?? 'new-window';
    // Chromium keeps the page's own text to itself, but tells what it made of it
    const features = event.disposition === 'new_popup' ? `popup,width=${event.width},height=${event.height}` : '';
    const referrer = { url: this.#url, policy: 'default' } as const;
    const details = { url: toAppUrl(event.url), frameName: event.name, features, disposition, referrer } as const;
    const response = this.#windowOpenHandler?.(details) ?? { action: 'allow' };
    if (response.action === 'deny') host.call('answer', event.request, 'discard').catch(logError);
    else contentsEvents.emit('open-window', this, event, details, response.overrideBrowserWindowOptions);
  }

  async #answerPermission(host: HostWindow, event: Extract<HostEvent, { type: 'permission' }>) {
    const isAllowed = await this.webSession.mayUse(this, event);
    await host.call('answer', event.request, isAllowed ? 'allow' : 'deny');
  }

  #emitNavigation(
    name: string,
    url: string,
    isMainFrame: boolean,
    frame: Electron.WebFrameMain | null = this.mainFrame,
  ) {
    let isPrevented = false;
    const facts = { url, isMainFrame, isSameDocument: false, frame, initiator: frame };
    this.emit(name, { ...facts, preventDefault: () => void (isPrevented = true) }, url, false, isMainFrame, 1, 1);
    return isPrevented;
  }

  /** Chromium lets such a page go at once. It stays, as in Electron, when the request for the next one fails. */
  #askWhetherToLeave() {
    let mayLeave = false;
    this.emit('will-prevent-unload', { preventDefault: () => void (mayLeave = true) });
    this.#isHeldBack = !mayLeave;
  }

  /** The page's own session hears only of the frames that are in the page's process. */
  #judgeFrame(frame: Session) {
    const requests = new PausedRequests();
    requests.set('navigation', [{ resourceType: 'Document' }], (request, session) => this.#judge(request, session));
    requests.open(frame).catch(() => {}); // the frame has gone
    return frame;
  }

  async #judgeVisit({ frameId, requestId, request }: Params, page: Session) {
    const url = toAppUrl(request.url);
    const isPrevented = this.#emitNavigation('will-frame-navigate', url, false, this.findFrame(frameId));
    if (isPrevented) await page.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
    return isPrevented;
  }

  /** Lets the application stop a navigation that a page has begun. Its request waits for that. */
  async #judge(request: Params, page: Session) {
    const { resourceType, frameId, requestId, redirectedRequestId, responseStatusCode } = request;
    if (resourceType !== 'Document' || responseStatusCode !== undefined) return false;
    const { url } = request['request'];
    const isMainFrame = frameId === this.#target;
    await this.webSession.settlePermissions(this, url, isMainFrame);
    if (!isMainFrame) return this.#judgeVisit(request, page);
    if (this.#isHeldBack) {
      this.#isHeldBack = false;
      await page.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
      return true;
    }
    const isRedirect = redirectedRequestId !== undefined;
    const isOurs = !isRedirect && this.#requestedUrl === url;
    if (!isRedirect) this.#requestedUrl = undefined;
    if (isOurs) return false;
    const mayOpenFiles = !isRedirect && this.#url.startsWith('file:');
    const isPrevented =
      (isFileInDisguise(url) && !mayOpenFiles) ||
      this.#emitNavigation(isRedirect ? 'will-redirect' : 'will-navigate', toAppUrl(url), true);
    if (isPrevented) await page.send('Fetch.failRequest', { requestId, errorReason: 'Aborted' });
    return isPrevented;
  }
}

const DISPOSITIONS: Record<string, Electron.HandlerDetails['disposition']> = {
  new_foreground_tab: 'foreground-tab',
  new_background_tab: 'background-tab',
};

const CONSOLE_LEVELS: Record<string, [number: number, level: string]> = {
  debug: [0, 'debug'],
  warning: [2, 'warning'],
  error: [3, 'error'],
};

/** Runs in the page. */
function refusesToLeave() {
  if (!navigator.userActivation.hasBeenActive) return false;
  const event = document.createEvent('BeforeUnloadEvent') as BeforeUnloadEvent;
  event.initEvent('beforeunload', false, true);
  dispatchEvent(event);
  return event.defaultPrevented || Boolean(event.returnValue);
}

/** Runs in the page. */
function addStyle(id: string, css: string) {
  const style = document.createElement('style');
  style.id = id;
  style.textContent = css;
  document.documentElement.append(style);
}

function logError(error: unknown) {
  console.error('[runtime]', error);
}
