import { servedPageBridge } from '#contract/bridge/served-pages.ts';
import { servePage, stopServingPage } from '#main/modules/protocol/served-pages.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

export function setupServedPageIPC() {
  handle(servedPageBridge, {
    serve: (caller, params) => {
      mustBe('record', { params });
      mustBe('text', { text: params.text });
      return { success: true, url: servePage(caller, params.text) };
    },
    stopServing: (_caller, url) => {
      stopServingPage(url);
      return { success: true };
    },
  });
}
