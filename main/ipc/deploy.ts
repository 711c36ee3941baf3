import { deployBridge } from '#contract/bridge/deploy.ts';
import { answerUnavailable } from './answer-unavailable.ts';

export function setupDeployIPC() {
  answerUnavailable(deployBridge, 'Deploying is not available yet');
}
