import type { ServedPageMessage } from '#contract/frames/served-page.ts';

/**
 * Runs in a page that has neither other windows nor a way back. What it would open in a window opens in its place, and the
 * page around it hears what leads to another site.
 */
export function stayInView() {
  const tell = (type: 'served-page:leave' | 'served-page:unsent', { href: address }: URL) =>
    top?.postMessage({ type, address } satisfies ServedPageMessage, '*');
  const locate = (path: string | null | undefined) => URL.parse(path ?? '', document.baseURI);
  /** A file that the page's own scripts have made. */
  const isMade = ({ protocol }: URL) => protocol === 'blob:' || protocol === 'data:';
  const keepHere = (element: Element) => {
    const target = element.getAttribute('target');
    if (target && document.getElementsByName(target).length === 0) element.setAttribute('target', '_self');
  };

  const follow = (event: MouseEvent) => {
    const link = event.composedPath().find((part) => part instanceof Element && part.matches('a[href], area[href]'));
    const place = link && locate((link as Element).getAttribute('href'));
    if (!place || isMade(place) || place.protocol === 'javascript:' || event.button === 2) return;
    const isElsewhere = place.host !== location.host;
    // These ask the browser for another window, whatever the page may do.
    if (event.button === 1 || event.ctrlKey || event.metaKey || event.shiftKey) {
      event.preventDefault();
      return isElsewhere ? tell('served-page:leave', place) : location.assign(place);
    }
    if (!isElsewhere) return keepHere(link as Element);
    // It opens no window: so the link does nothing by itself, also where the page keeps the click from others.
    (link as Element).setAttribute('target', '_blank');
    setTimeout(() => event.defaultPrevented || tell('served-page:leave', place));
  };
  addEventListener('click', follow, true);
  addEventListener('auxclick', follow, true);

  addEventListener('submit', (event) => {
    const form = event.target as HTMLFormElement;
    const { submitter } = event;
    const place = locate(submitter?.getAttribute('formaction') ?? form.getAttribute('action'));
    if (event.defaultPrevented || !place) return;
    keepHere(form);
    if (place.host === location.host) return;
    event.preventDefault();
    const method = submitter?.getAttribute('formmethod') ?? form.getAttribute('method') ?? 'get';
    if (method.toLowerCase() !== 'get') return tell('served-page:unsent', place);
    const fields = [...new FormData(form, submitter)].map(([name, value]) => [
      name,
      typeof value === 'string' ? value : value.name,
    ]);
    place.search = String(new URLSearchParams(fields));
    tell('served-page:leave', place);
  });

  globalThis.open = (path = '') => {
    const place = locate(String(path));
    if (!path || !place || place.protocol === 'about:') return null;
    if (isMade(place)) Object.assign(document.createElement('a'), { href: place.href, download: '' }).click();
    else if (place.host === location.host) location.assign(place);
    else tell('served-page:leave', place);
    return null;
  };
}
