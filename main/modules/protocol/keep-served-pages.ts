import type { WebContents } from 'electron';
import { servedPageBridge } from '#contract/bridge/served-pages.ts';
import { mayLeave } from '#main/utils/open-outside.ts';
import { send } from '#main/utils/send.ts';
import { isServed } from './served-pages.ts';

/** A served page has no way back from another site: the page of ours around it hears where it wanted to go. */
export function keepServedPages(owner: WebContents) {
  owner.on('will-frame-navigate', (details) => {
    const shown = URL.parse(details.frame?.url ?? '');
    if (details.isMainFrame || !shown || !isServed(shown)) return;
    const { host = '' } = URL.parse(details.url) ?? {};
    // What the page has made itself has no host, and neither have mail and telephone.
    if (host ? host === shown.host : !mayLeave(details.url)) return;
    details.preventDefault();
    send(owner, servedPageBridge.onStay, { host: shown.host, address: details.url });
  });
}
