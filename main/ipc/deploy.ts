import { deployBridge } from '#contract/bridge/deploy.ts';
import { handle } from './handle.ts';

export function setupDeployIPC() {
  handle(deployBridge, {
    deploy: async (_caller, ...wanted) => {
      const { deploy } = await import('#main/modules/deploy/deploy.ts');
      return deploy(...wanted);
    },
  });
}
