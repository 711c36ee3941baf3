import type { ConnectedDomain } from '#contract/records/chat.ts';
import { DomainProvider } from '#contract/records/website-codes.ts';
import { t } from '#pages/base/translate.ts';
import { historyActions } from '#pages/chat/history/history-slice.ts';
import type { Answer } from '#pages/core/api/agent-operation.ts';
import { done } from '#pages/core/api/done.ts';
import { chatWebsiteApi, WebsiteErrorCode } from '#pages/core/api/website.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { toast } from '#pages/core/toast.ts';
import { forgetDomain } from './domains-under-way.ts';
import { findWebsite, type WebsitePlace } from './website-place.ts';

const idsOf = ({ chatId, websiteId }: WebsitePlace) => ({ chat_id: chatId, website_id: websiteId });

export async function setWatermark(place: WebsitePlace, remove_watermark: boolean): Promise<void> {
  const reasonOf = ({ base_resp: verdict }: Answer) =>
    verdict?.status_code === WebsiteErrorCode.WATERMARK_REFUSED
      ? verdict.status_msg || t('website_watermark_error')
      : t('website_watermark_error_later');
  const request = chatWebsiteApi.updateChatWebsiteWatermark({ ...idsOf(place), remove_watermark });
  if (!(await done(request, reasonOf))) return;
  appStore.dispatch(historyActions.updateChatWebsiteSettings({ ...idsOf(place), remove_watermark }));
  toast.success(t('website_watermark_success'));
}

export async function disconnectDomain(place: WebsitePlace, entry: ConnectedDomain): Promise<boolean> {
  const { domain, type = DomainProvider.Default } = entry;
  const request = chatWebsiteApi.unbindChatCustomWebsite({ ...idsOf(place), custom_domain: domain, domain_type: type });
  if (!(await done(request, 'domain_delete_error'))) return false;
  forgetDomain(domain);
  const domains = findWebsite(place)?.connect_domains;
  if (domains) {
    const connect_domains = domains.filter((other) => other.domain !== domain);
    appStore.dispatch(historyActions.updateChatWebsiteSettings({ ...idsOf(place), connect_domains }));
  }
  return true;
}

/** Websites that the service has deleted. Where that of the draft fails, only the draft is left for another try. */
const deleted = new Set<number>();

/** Deletes a website and then its draft. */
export async function deleteWebsite(place: WebsitePlace): Promise<boolean> {
  const { chatId, websiteId } = place;
  const draftId = findWebsite(place)?.preview_website_id;
  for (const website_id of [websiteId, ...(draftId ? [draftId] : [])]) {
    if (deleted.has(website_id)) continue;
    const request = chatWebsiteApi.deleteChatWebsite({ chat_id: chatId, website_id });
    if (!(await done(request, () => t('website_delete_error')))) return false;
    deleted.add(website_id);
  }
  const known = appStore.getState().history.chatHistoryMap[chatId]?.chat_websites ?? {};
  const { [websiteId]: _website, [draftId ?? 0]: _draft, ...chat_websites } = known;
  appStore.dispatch(historyActions.updateChatWebsitesByChatId({ chat_id: chatId, chat_websites }));
  toast.success(t('website_delete_success'));
  return true;
}
