import { fileBridge } from '#contract/bridge/file.ts';
import { answerUnavailable } from './answer-unavailable.ts';

export function setupFileIPC() {
  answerUnavailable(fileBridge, 'Working with files is not available yet');
}
