import { type SendMessageRequest, ChatType } from '#contract/records/chat.ts';
import { t, type TextKey } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { describeFailure } from '#pages/core/api/describe-failure.ts';
import { isApiStatusInfo, RequestError } from '#pages/core/api/request-error.ts';
import { checkFiles } from '#pages/core/files/check-files.ts';

export interface SentMessage {
  readonly chat_id: number;
  readonly msg_id?: number;
  readonly workspace_dir?: string;
}
export interface Unsent {
  /** For the user; empty when the user has been told already. */
  readonly notice: string;
  /** Nobody has refused the message: the service may have it, and only its answer was lost. */
  readonly isInDoubt?: boolean;
  readonly outcome?: 'FILE_CHECK_FAILED';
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

/** Hands a message with its files to the service. */
export async function postMessage(request: SendMessageRequest): Promise<SentMessage | Unsent> {
  const verdict = await checkFiles(request.attachments ?? [], request.chat_type ?? ChatType.AgentLab);
  if (!verdict.pass) return { notice: verdict.errorMsg, outcome: 'FILE_CHECK_FAILED' };
  try {
    const { base_resp: refusal, chat_id, msg_id, workspace_dir } = await chatApi.sendMsg(request, { showToast: false });
    if (chat_id && isAccepted({ base_resp: refusal })) return { chat_id, msg_id, workspace_dir };
    const known = NOTICES[refusal?.status_code ?? 0];
    return { notice: known ? t(known) : refusal?.status_msg || t('send_failed'), isInDoubt: !refusal?.status_code };
  } catch (error) {
    return explain(error);
  }
}

/** Codes of the system for a request that never left this machine. */
const NOT_CONNECTED =
  /ERR_(INTERNET_DISCONNECTED|NAME_NOT_RESOLVED|ADDRESS_UNREACHABLE|CONNECTION_REFUSED|PROXY_CONNECTION_FAILED)|ENOTFOUND|EAI_AGAIN|ENETUNREACH|EHOSTUNREACH|ECONNREFUSED/;

function explain(error: unknown): Unsent {
  if (isApiStatusInfo(error)) return { notice: error.message };
  // A busy service, of which the API client makes a record of its own.
  if (!(error instanceof RequestError)) return { notice: t('send_failed_by_no_available_agent') };
  const { response, message } = error;
  // The sign-in window takes over.
  if (response?.status === 401) return { notice: '' };
  const isRefused = response ? response.status >= 400 && response.status < 500 : NOT_CONNECTED.test(message);
  return { notice: describeFailure(error), isInDoubt: !isRefused };
}
