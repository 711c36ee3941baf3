/** One view's place in its window. Later frames lie above earlier ones. */
export type FramePlace = {
  readonly id: string;
  readonly partition: string;
  /** What it shows until it has a DevTools session and can be told to load something. */
  readonly startPage: string;
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
  readonly isVisible: boolean;
  readonly radius: number;
};

export type NewWindowEvent = {
  type: 'new-window';
  id: string;
  request: number;
  url: string;
  name: string;
  disposition: string;
  width: number;
  height: number;
};

/** What the host page tells us about itself and its views. */
export type HostEvent =
  | { type: 'resize'; width: number; height: number }
  | { type: 'focus'; id: string }
  | { type: 'exit'; id: string; reason: string }
  | { type: 'abort'; id: string; url: string; code: number; reason: string; isTopLevel: boolean }
  | { type: 'close'; id: string }
  | { type: 'address'; id: string; url: string }
  | NewWindowEvent
  | { type: 'permission'; id: string; request: number; permission: string; url: string }
  | { type: 'dialog'; id: string; request: number; kind: string; text: string; defaultText: string };

type ControlledFrame = HTMLElement & {
  partition: string;
  src: string;
  request: { createWebRequestInterceptor: (options: object) => EventTarget };
  [method: string]: unknown;
};

export type NewFrame = Pick<FramePlace, 'id' | 'partition' | 'startPage'>;

/** What we call in the host page. */
export type Host = {
  isReady: () => boolean;
  connect: () => void;
  setBackground: (color: string) => void;
  arrange: (frames: readonly FramePlace[]) => void;
  addHidden: (frame: NewFrame) => void;
  reveal: (id: string) => string | undefined;
  restyle: (id: string, style: string) => void;
  remove: (id: string) => void;
  focus: (id: string) => void;
  lendFocus: (id?: string) => void;
  returnFocus: () => void;
  call: (id: string, method: string, ...args: unknown[]) => unknown;
  answer: (request: number, method: string, ...args: unknown[]) => void;
  openWindow: (number: number, features: string) => boolean;
  attachWindow: (request: number, number: number, frame: Pick<FramePlace, 'id' | 'partition'>) => void;
  keepHold: (request: number, frame: Pick<FramePlace, 'id' | 'partition'>) => void;
  create: (frame: Pick<FramePlace, 'id' | 'partition'>) => HTMLElement;
};
declare global {
  var host: Host;
  var reportToRuntime: ((text: string) => void) | undefined;
}

/**
 * The page that fills each of our windows and holds the views. It shows nothing of its own but menus and boxes.
 * The function travels there as text, so it stands alone.
 */
export function hostPage() {
  type HostRequest = { [method: string]: (...args: unknown[]) => void };
  const waitingReports: string[] = [];
  const requests = new Map<number, HostRequest>();
  const openedWindows = new Map<number, typeof globalThis>();
  let lastRequest = 0;
  let holder: HTMLElement | undefined;
  let hideAgain: (() => void) | undefined;
  let lateKeys: ReturnType<typeof setTimeout> | undefined;

  const report = (event: HostEvent) => {
    const text = JSON.stringify(event);
    if (globalThis.reportToRuntime) globalThis.reportToRuntime(text);
    else waitingReports.push(text);
  };
  const reportSize = () => report({ type: 'resize', width: innerWidth, height: innerHeight });
  const keep = (request: HostRequest) => {
    requests.set(++lastRequest, request);
    return lastRequest;
  };
  const find = (id: string) => document.getElementById(id) as ControlledFrame | null;

  function add({ id, partition, startPage }: NewFrame) {
    const element = create(id, partition);
    element.src = `${startPage}#${id}`;
    document.body.append(element);
    return element;
  }

  function create(id: string, partition: string) {
    const element = document.createElement('controlledframe') as ControlledFrame;
    Object.assign(element, { id, partition });
    // oxlint-disable-next-line typescript/no-explicit-any -- these events are described nowhere
    const on = (name: string, listener: (event: any) => void) => element.addEventListener(name, listener);
    on('focus', () => holder ?? report({ type: 'focus', id }));
    on('exit', ({ reason }) => report({ type: 'exit', id, reason }));
    on('close', () => report({ type: 'close', id }));
    on('loadabort', ({ url, code, reason, isTopLevel }) =>
      report({ type: 'abort', id, url, code, reason, isTopLevel }),
    );
    on('newwindow', (event) => {
      event.preventDefault();
      const {
        targetUrl: url,
        name,
        windowOpenDisposition: disposition,
        initialWidth: width,
        initialHeight: height,
      } = event;
      report({ type: 'new-window', id, request: keep(event.window), url, name, disposition, width, height });
    });
    on('permissionrequest', (event) => {
      event.preventDefault();
      const { permission, url = '' } = event;
      report({ type: 'permission', id, request: keep(event.request), permission, url });
    });
    on('dialog', (event) => {
      event.preventDefault();
      const { messageType: kind, messageText: text, defaultPromptText: defaultText = '' } = event;
      report({ type: 'dialog', id, request: keep(event.dialog), kind, text, defaultText });
    });
    return element;
  }

  globalThis.host = {
    isReady: () => document.body !== null && 'executeScript' in document.createElement('controlledframe'),
    connect() {
      for (const text of waitingReports.splice(0)) globalThis.reportToRuntime!(text);
    },
    setBackground(color) {
      document.body.style.background = color;
    },
    arrange(frames) {
      const placed = new Set<HTMLElement>();
      frames.forEach(({ id, partition, startPage, x, y, width, height, isVisible, radius }, order) => {
        const element = find(id) ?? add({ id, partition, startPage });
        placed.add(element);
        element.style.cssText =
          `position: absolute; border: 0; left: ${x}px; top: ${y}px; width: ${width}px; height: ${height}px; ` +
          `z-index: ${order + 1}; border-radius: ${radius}px; visibility: ${isVisible ? 'visible' : 'hidden'}`;
      });
      // A view that was taken out may come back, so it keeps its page
      for (const element of document.querySelectorAll<HTMLElement>('controlledframe'))
        if (!placed.has(element)) element.style.visibility = 'hidden';
    },
    addHidden(frame) {
      add(frame).style.cssText = 'position: absolute; visibility: hidden';
    },
    /** Shows a view that is hidden or outside the window below all others, and gives the style to return to. */
    reveal(id) {
      const element = find(id);
      if (!element) return undefined;
      const { left, top, right, bottom } = element.getBoundingClientRect();
      const isInWindow = right > 0 && bottom > 0 && left < innerWidth && top < innerHeight;
      if (isInWindow && element.style.visibility !== 'hidden') return undefined;
      const style = element.style.cssText;
      element.style.cssText = `${style}; visibility: visible; z-index: 0; left: 0; top: 0`;
      return style;
    },
    restyle(id, style) {
      const element = find(id); // it may have gone meanwhile
      if (element) element.style.cssText = style;
    },
    remove: (id) => find(id)?.remove(),
    focus: (id) => find(id)?.focus(),
    /** Without a view for those who will take the focus by themselves. */
    lendFocus(id) {
      clearTimeout(lateKeys);
      globalThis.allowedKey = '';
      holder = document.activeElement as HTMLElement;
      if (!id) return;
      // What nobody can see takes no focus, and the key would go to whoever has it.
      const style = globalThis.host.reveal(id);
      if (style !== undefined) hideAgain = () => globalThis.host.restyle(id, style);
      find(id)?.focus();
    },
    returnFocus() {
      (document.activeElement as HTMLElement).blur(); // else the holder seems to have it still
      holder?.focus();
      holder = undefined;
      hideAgain?.();
      hideAgain = undefined;
      lateKeys = setTimeout(() => (globalThis.allowedKey = null), 300); // what was typed just now may still come here
    },
    call: (id, method, ...args) => (find(id)?.[method] as ((...args: unknown[]) => unknown) | undefined)?.(...args),
    answer(request, method, ...args) {
      requests.get(request)?.[method]?.(...args);
      requests.delete(request);
    },
    openWindow(number, features) {
      const opened = window.open(`/?${number}`, '_blank', features);
      if (opened) openedWindows.set(number, opened as unknown as typeof globalThis);
      return opened !== null;
    },
    attachWindow(request, number, frame) {
      const element = openedWindows.get(number)!.host.create(frame);
      requests.get(request)?.['attach']?.(element);
      requests.delete(request);
    },
    /** The window that a page has opened empty, as that page sees it. What it is to load is reported and loads elsewhere. */
    keepHold(request, { id, partition }) {
      const element = document.createElement('controlledframe') as ControlledFrame;
      Object.assign(element, { id, partition });
      element.style.cssText = 'position: absolute; visibility: hidden';
      element.addEventListener('close', () => report({ type: 'close', id }));
      document.body.append(element);
      const visits = { urlPatterns: ['*://*/*'], resourceTypes: ['main_frame'], blocking: true };
      element.request.createWebRequestInterceptor(visits).addEventListener('beforerequest', (event) => {
        event.preventDefault();
        report({ type: 'address', id, url: (event as Event & { request: { url: string } }).request.url });
      });
      globalThis.host.answer(request, 'attach', element);
    },
    create({ id, partition }) {
      const element = create(id, partition);
      document.body.append(element);
      return element;
    },
  };

  addEventListener('resize', reportSize);
  addEventListener('DOMContentLoaded', () => {
    document.body.style.cssText = 'margin: 0; overflow: hidden';
    reportSize();
  });
}
