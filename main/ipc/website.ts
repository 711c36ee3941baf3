import { websiteBridge } from '#contract/bridge/website.ts';
import { answerUnavailable } from './answer-unavailable.ts';

export function setupWebsiteIPC() {
  answerUnavailable(websiteBridge, 'Reading websites is not available yet');
}
