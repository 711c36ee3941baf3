import { websiteBridge } from '#contract/bridge/website.ts';
import { handle } from './handle.ts';

export function setupWebsiteIPC() {
  handle(websiteBridge, {
    extractContentFromWebsites: async (_caller, params) => {
      const { extractContentFromWebsites } = await import('#main/modules/website/extract-content.ts');
      return extractContentFromWebsites(params);
    },
  });
}
