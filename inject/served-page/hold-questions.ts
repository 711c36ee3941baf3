import type { ServedPageMessage } from '#contract/frames/served-page.ts';

/**
 * Runs in a page that somebody looks at beside their work. A question takes the keys from the whole window, so it is for
 * those who have just pressed something in the page. All others read it in a notice.
 */
export function holdQuestions(isAskedFor = false) {
  const tell = (message: ServedPageMessage) => top?.postMessage(message, '*');
  const say = (text: unknown, isQuestion: boolean) =>
    tell({ type: 'served-page:says', text: String(text), isQuestion });
  // To the browser a press begins with the button, and some hold it long.
  let clickedAt = isAskedFor ? performance.now() : -Infinity;
  const notePress = ({ isTrusted }: Event) => {
    if (!isTrusted) return;
    clickedAt = performance.now();
    tell({ type: 'served-page:pressed' });
  };
  addEventListener('click', notePress, true);
  const isPressed = () => navigator.userActivation.isActive || performance.now() - clickedAt < 1000;

  const { alert, confirm, print } = globalThis;
  globalThis.alert = (text: unknown = '') => (isPressed() ? alert(text) : say(text, false));
  globalThis.confirm = (text = '') => {
    if (isPressed()) return confirm(text);
    say(text, true);
    return false;
  };
  // Electron asks for no texts.
  globalThis.prompt = (text = '') => {
    say(text, true);
    return null;
  };
  // Some pages print themselves as soon as they are there.
  globalThis.print = () => isPressed() && print();
  // It would keep the window open, and with it the application.
  addEventListener('beforeunload', (event) => event.stopImmediatePropagation(), true);

  // A page that this one has made has dialogs of its own. It is changed before it begins; a press that made it counts there.
  const withScript = (page: string) => {
    const text = `(${String(holdQuestions)})(${isPressed()});document.currentScript.remove();`;
    const { outerHTML: script } = Object.assign(document.createElement('script'), { text });
    return page.replace(/^(?:\s|<!--.*?-->)*(?:<!doctype[^>]*>)?/is, (start) => start + script);
  };
  const read = (address: string) => {
    const request = new XMLHttpRequest();
    request.open('GET', address, false);
    try {
      request.send();
    } catch {
      return ''; // the page has forbidden itself to
    }
    return request.getResponseHeader('content-type')?.startsWith('text/html') ? request.responseText : '';
  };
  /** What stood in its address is a stranger to the page around it, and has to stay one. */
  const addressOf = (page: string, last: string) =>
    last.startsWith('data:')
      ? `data:text/html;charset=utf-8,${encodeURIComponent(page)}`
      : URL.createObjectURL(new Blob([page], { type: 'text/html;charset=utf-8' }));
  // Some pages take an address back as soon as a frame has it.
  const revoke = URL.revokeObjectURL.bind(URL);
  URL.revokeObjectURL = (address) => void setTimeout(revoke, 0, address);
  const change = (frame: HTMLIFrameElement) => {
    if (frame.srcdoc) return void (frame.srcdoc = withScript(frame.srcdoc));
    const { src: address } = frame;
    if (!/^(?:data|blob):/.test(address)) return;
    // Else it begins while we read it.
    frame.src = 'about:blank';
    const page = read(address);
    frame.src = page ? addressOf(withScript(page), address) : address;
  };
  const known = new WeakMap<HTMLIFrameElement, string>();
  const contentOf = ({ srcdoc, src }: HTMLIFrameElement) => srcdoc || src;
  new MutationObserver(() => {
    for (const frame of document.getElementsByTagName('iframe')) {
      if (known.get(frame) === contentOf(frame)) continue;
      change(frame);
      known.set(frame, contentOf(frame));
    }
  }).observe(document, { childList: true, subtree: true, attributeFilter: ['srcdoc', 'src'] });
}
