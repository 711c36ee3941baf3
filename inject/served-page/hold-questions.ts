import type { ServedPageMessage } from '#contract/frames/served-page.ts';

/**
 * Runs in a page that somebody looks at beside their work. A question takes the keys from the whole window, so it is for
 * those who have just pressed something in the page. All others read it in a notice.
 */
export function holdQuestions() {
  const tell = (message: ServedPageMessage) => top?.postMessage(message, '*');
  const say = (text: unknown, isQuestion: boolean) =>
    tell({ type: 'served-page:says', text: String(text), isQuestion });
  // To the browser a press begins with the button, and some hold it long.
  let clickedAt = -Infinity;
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

  // A page that stands as text in this one has dialogs of its own. It is changed before it begins.
  const text = `(${String(holdQuestions)})();document.currentScript.remove();`;
  const own = Object.assign(document.createElement('script'), { text }).outerHTML;
  new MutationObserver(() => {
    for (const frame of document.getElementsByTagName('iframe'))
      if (frame.srcdoc && !frame.srcdoc.startsWith(own)) frame.srcdoc = own + frame.srcdoc;
  }).observe(document, { childList: true, subtree: true, attributeFilter: ['srcdoc'] });
}
