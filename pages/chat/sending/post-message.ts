import { type SendMessageRequest, ChatType } from '#contract/records/chat.ts';
import { t, type TextKey } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { isApiStatusInfo, RequestError } from '#pages/core/api/request-error.ts';
import { checkFiles } from '#pages/core/files/check-files.ts';
import { reportSending } from './report-sending.ts';

export interface SentMessage {
  readonly chat_id: number;
  readonly msg_id?: number;
  readonly workspace_dir?: string;
}
/** `notice` is for the user; it is empty when the user has been told already. */
export interface Refusal {
  readonly notice: string;
}

export const SendMessageResultCode = {
  SUCCESS: 0,
  NO_AVAILABLE_AGENT: 503,
  STATUS_TRELVO_CHAT_SEND_MSG_SENSITIVE: 1401010031,
} as const;

const NOTICES: Readonly<Record<number, TextKey>> = {
  [SendMessageResultCode.NO_AVAILABLE_AGENT]: 'send_failed_by_no_available_agent',
  [SendMessageResultCode.STATUS_TRELVO_CHAT_SEND_MSG_SENSITIVE]: 'send_failed_by_sensitive_content',
};

function refusal(code: number | undefined, message: string | undefined): Refusal {
  const known = NOTICES[code ?? 0];
  return { notice: known ? t(known) : message || t('send_failed') };
}

/** Hands a message with its files to the service. */
export async function postMessage(request: SendMessageRequest): Promise<SentMessage | Refusal> {
  const verdict = await checkFiles(request.attachments ?? [], ChatType.AgentLab);
  if (!verdict.pass) {
    reportSending('FILE_CHECK_FAILED');
    return { notice: verdict.errorMsg };
  }
  const outcome = await post(request);
  reportSending('notice' in outcome ? 'SEND_MSG_FAILED' : 'SUCCESS');
  return outcome;
}

async function post(request: SendMessageRequest): Promise<SentMessage | Refusal> {
  try {
    const { base_resp, chat_id, msg_id, workspace_dir } = await chatApi.sendMsg(request);
    if (isAccepted({ base_resp }) && chat_id) return { chat_id, msg_id, workspace_dir };
    return refusal(base_resp?.status_code, base_resp?.status_msg);
  } catch (error) {
    if (isApiStatusInfo(error)) return refusal(undefined, error.message);
    // Of a failed request the API client has told the user.
    const isTold = error instanceof RequestError || !(error instanceof Error);
    return { notice: isTold ? '' : t('send_failed') };
  }
}
