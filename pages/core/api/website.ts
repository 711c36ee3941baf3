import type { ChatWebsite } from '#contract/records/chat.ts';
import type { DomainProvider, WebsiteType } from '#contract/records/website-codes.ts';
import { agentOperation } from './agent-operation.ts';

type OneChat = { chat_id: number };
type OneWebsite = OneChat & { website_id: number };
type OneDomain = OneWebsite & { custom_domain: string; domain_type: DomainProvider };

/** `status_code` of refusals with a meaning of their own. */
export const WebsiteErrorCode = {
  /** Its `status_msg` says why. */
  WATERMARK_REFUSED: 1401010061,
  DOMAIN_IN_USE: 1401010071,
} as const;

/** What a new domain needs at its registrar. */
export interface DomainSetup {
  tar_cname: string;
  tar_a_record: string;
  entri_application_id: string;
  entri_token: string;
  entri_trace_id: string;
  already_connected_chat_id: number;
  can_set_domain_directly: boolean;
}

/** Websites and slide decks made in chats, and their domains. */
export const chatWebsiteApi = {
  getChatWebsite: agentOperation<OneChat, { chat_websites: Record<string, ChatWebsite> }>('chat/get_chat_website'),
  getChatTargetWebsite: agentOperation<OneWebsite, { chat_website: ChatWebsite }>('chat/get_chat_target_website'),
  updateChatWebsiteWatermark: agentOperation<OneWebsite & { remove_watermark: boolean }>(
    'chat/update_chat_website_watermark',
  ),
  bindChatCustomWebsite: agentOperation<OneDomain>('chat/bind_chat_custom_website'),
  unbindChatCustomWebsite: agentOperation<OneDomain>('chat/unbind_chat_custom_website'),
  configWebsiteCustomDomain: agentOperation<
    OneWebsite & { tar_domain: string; domain_type: DomainProvider },
    DomainSetup
  >('chat/config_website_custom_domain'),
  deleteChatWebsite: agentOperation<OneWebsite>('chat/delete_chat_website'),
  deployWebsite: agentOperation<OneWebsite & { website_type?: WebsiteType }>('chat/deploy_website'),
};
