import { browserBridge } from '#contract/bridge/browser.ts';
import { answerUnavailable } from './answer-unavailable.ts';

export function setupAgentIPC() {
  answerUnavailable(browserBridge, 'Browser is not available yet');
}
