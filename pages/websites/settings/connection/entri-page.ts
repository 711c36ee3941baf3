import { connectDomain, type EntriCloseEventDetail } from 'entrijs';
import type { EntriPageMessage, EntriPageRequest } from '#contract/frames/entri-page.ts';

// Runs in a frame on the host for scripts of other makers, over the whole window: Entri's dialog stands in it.

const request = JSON.parse(decodeURIComponent(location.hash.slice(1))) as EntriPageRequest;
const { script, dnsRecords, ...settings } = request;
const tellHost = (message: EntriPageMessage) => parent.postMessage(message, '*');
const fail = () => tellHost({ type: 'entri:failed' });

addEventListener('onEntriClose', (event) => {
  const { success, domain } = (event as CustomEvent<EntriCloseEventDetail>).detail;
  tellHost({ type: 'entri:closed', success, domain: domain ?? null });
});

const element = document.createElement('script');
element.src = script;
element.onload = () => {
  connectDomain({ ...settings, dnsRecords: [...dnsRecords] }).then(() => tellHost({ type: 'entri:shown' }), fail);
};
element.onerror = fail;
document.head.append(element);
