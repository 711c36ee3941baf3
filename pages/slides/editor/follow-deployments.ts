import { type AgentEvent, AgentNotifyType } from '#contract/records/agent-event.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { t } from '#pages/base/translate.ts';
import { pushConnection } from '#pages/core/push/push-connection.ts';

/** Tells each end of a deployment of this website, with what went wrong. Its chat need not be open. */
export function followDeployments(chatId: number, websiteId: number, onEnd: (failure?: string) => void): () => void {
  const onEvent = ({ chat_id, agent_notify_data: notice }: AgentEvent) => {
    if (chat_id !== chatId || notice?.type !== AgentNotifyType.DeployWebsite) return;
    const { isObject, data } = parseJsonOrObject(notice.message || '{}');
    if (!isObject) {
      onEnd(t('ppt_editor_save_failed_parse'));
      return;
    }
    const { website_id, error } = data as { readonly website_id?: number; readonly error?: string };
    if (website_id && website_id !== websiteId) return;
    onEnd(error ? `${t('ppt_editor_save_failed')}: ${error}` : undefined);
  };
  return pushConnection.hold({ onEvent });
}
