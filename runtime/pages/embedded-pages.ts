/**
 * Gives a page Electron's `<webview>`: a plain frame fills the element, with cookies of its own that nothing keeps.
 * The function travels to the pages as text, so it stands alone.
 */
export function embedPages() {
  const createElement = document.createElement.bind(document) as (...parts: unknown[]) => HTMLElement;
  const fill = (view: HTMLElement) => {
    const frame = createElement('iframe');
    frame.setAttribute('credentialless', '');
    frame.setAttribute('sandbox', 'allow-scripts allow-same-origin allow-forms');
    frame.style.cssText = 'flex: 1; border: 0';
    view.style.display = 'flex';
    view.append(frame);
    const load = () => frame.setAttribute('src', view.getAttribute('src') ?? 'about:blank');
    new MutationObserver(load).observe(view, { attributeFilter: ['src'] });
    return view;
  };
  document.createElement = ((...parts: unknown[]) =>
    parts[0] === 'webview' ? fill(createElement('webview')) : createElement(...parts)) as typeof document.createElement;
}
