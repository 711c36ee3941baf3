import { proxyBridge } from '#contract/bridge/proxy.ts';
import { handleProxyFetch } from '#main/modules/proxy/proxy-fetch.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

export function setupProxyIPC() {
  const proxyFetch = (_caller: unknown, options: Parameters<typeof handleProxyFetch>[0]) => {
    mustBe('record', { options });
    mustBe('text', { url: options.url });
    return handleProxyFetch(options);
  };
  // A failure record would look like an answer of the service.
  handle(proxyBridge, { proxyFetch }, 'reject');
}
