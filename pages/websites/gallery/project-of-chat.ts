import type { GalleryItem } from '#contract/records/gallery.ts';
import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { pickFinalReport } from '#pages/chat/results/final-display.ts';
import { fetchDeployUrl } from '#pages/core/links/deploy-url.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { newestWebsites } from '../website-at.ts';

export interface Project extends Partial<GalleryItem> {
  /** The service knows its website, and need not be told. */
  readonly hasWebsite: boolean;
}

/** What the gallery would show of the open chat, and where its website lies. */
export async function projectOfChat({ history, user }: AppState, chatId: number): Promise<Project> {
  const { chatMessageHistory: messages, chatHistoryMap } = history;
  const chat = chatHistoryMap[chatId];
  const [newest] = newestWebsites(chat?.chat_websites);
  return {
    hasWebsite: newest !== undefined,
    title: chat?.chat_title ?? '',
    description: messages[0]?.msg_content ?? '',
    user_name: user.subUserName || user.userName,
    cover_url: newest?.front_page_screenshot_url ?? '',
    website_url: newest?.connect_domains?.[0]?.domain ?? (await findDeployed(messages)),
  };
}

/** The address in the link file that the agent delivered, from the time before the service knew websites. */
async function findDeployed(messages: readonly ChatMessage[]): Promise<string> {
  const isDelivery = ({ msg_type: type }: ChatMessage) =>
    type === MessageType.File || type === MessageType.FileUserNotify;
  const file = pickFinalReport(messages.findLast(isDelivery)?.attachments).deploy_url?.file.file_url;
  const address = file ? await fetchDeployUrl(file) : '';
  return address === file ? '' : (webAddress(address) ?? '');
}
