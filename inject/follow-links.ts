import type { StoredPageMessage } from '#contract/frames/stored-page.ts';

/** Runs in a page of a task's workspace, which can't fetch the others there: it asks the page around it. */
export function followLinks() {
  const LEADS_AWAY = /^(?:[a-z][\w+.-]*:|[/#?])/i;
  addEventListener('click', (event) => {
    const link = event.target instanceof Element && event.target.closest('a[href]');
    const path = link && link.getAttribute('href');
    if (!path || LEADS_AWAY.test(path) || event.defaultPrevented) return;
    event.preventDefault();
    parent.postMessage({ type: 'stored-page:follow', path } satisfies StoredPageMessage, '*');
  });
}
