import type { ChatType } from '#contract/records/chat.ts';
import type { MessageAttachment } from '#contract/records/message.ts';
import { t } from '#pages/base/translate.ts';
import { chatApi } from '../api/chat.ts';

type Verdict = { pass: true } | { pass: false; errorMsg: string };

/** Asks the service whether stored files may be sent to the agent. */
export async function checkFiles(attachments: readonly MessageAttachment[], chatType: ChatType): Promise<Verdict> {
  const files = attachments
    .map(({ file: { file_name, file_url } }) => ({ file_name, file_url }))
    .filter(({ file_name, file_url }) => file_name && file_url);
  if (files.length === 0) return { pass: true };
  try {
    const { base_resp, pass } = await chatApi.fileCheck({ files, chat_type: chatType }, { showToast: false });
    if (base_resp?.status_code === 0 && pass !== false) return { pass: true };
    const reason = base_resp?.status_code ? base_resp.status_msg : '';
    return { pass: false, errorMsg: reason || t('file_check_failed') };
  } catch (error) {
    console.error('File check failed:', error);
    return { pass: false, errorMsg: t('files_not_checked') };
  }
}
