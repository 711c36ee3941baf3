import { ChatType } from '#contract/records/chat.ts';
import { trackEvent } from '#pages/core/analytics/analytics.ts';
import { reportMetric } from '#pages/core/api/metrics.ts';
import { CHAT_MODE_NAMES } from '#pages/core/chat-constants.ts';

type SendingOutcome = 'SEND_MESSAGE_LOADING' | 'NO_LOGIN' | 'FILE_CHECK_FAILED' | 'SEND_MSG_FAILED' | 'SUCCESS';

export function reportSending(outcome: SendingOutcome): void {
  const type = outcome === 'SUCCESS' ? 'success' : 'failed';
  reportMetric({ name: 'send_message', tags: { type, error_code: outcome, biz_type: 'normal' } }).catch(() => {});
  void trackEvent({ id: 'chat_send', chat_type: CHAT_MODE_NAMES[ChatType.AgentLab] });
}
