import { servedPageBridge } from '#contract/bridge/served-pages.ts';
import { allowLateDownload } from '#main/modules/protocol/guard-served-downloads.ts';
import { hasChanged, serve, stopServing } from '#main/modules/protocol/served-pages.ts';
import { handle } from './handle.ts';
import { mustBe } from './must-be.ts';

export function setupServedPageIPC() {
  handle(servedPageBridge, {
    serve: async (caller, params) => {
      mustBe('record', { params });
      const given = Object.fromEntries(Object.entries(params).filter(([, value]) => value !== undefined));
      mustBe('text', given);
      return { success: true, url: await serve(caller, given) };
    },
    hasChanged: async (_caller, url) => ({ success: true, hasChanged: await hasChanged(url) }),
    stopServing: (_caller, url) => {
      stopServing(url);
      return { success: true };
    },
    notePress: () => {
      allowLateDownload();
      return { success: true };
    },
  });
}
