import type { ConnectedDomain } from '#contract/records/chat.ts';
import { DomainProvider } from '#contract/records/website-codes.ts';
import { t } from '#pages/base/translate.ts';
import { isSameHost } from '#pages/base/addresses/website-domain.ts';
import { done } from '#pages/core/api/done.ts';
import { chatWebsiteApi, WebsiteErrorCode } from '#pages/core/api/website.ts';
import { toast } from '#pages/core/toast.ts';
import { dnsHostRecord } from '../../dns-host-record.ts';
import { followDomain } from '../domains-under-way.ts';
import type { WebsitePlace } from '../website-place.ts';
import type { RegistrarRequest } from './EntriDialog.tsx';

/** A domain that a website of another chat has. */
export interface TakenDomain {
  readonly place: WebsitePlace;
  readonly entry: ConnectedDomain;
}

/** How far a domain has come; nothing when it was refused, which the user has been told. */
type Connection =
  | { readonly step: 'connected' }
  | { readonly step: 'taken'; readonly chatId: number; readonly taken?: TakenDomain }
  /** The rest is up to the user, at the domain's registrar. */
  | { readonly step: 'registrar'; readonly request: RegistrarRequest };

const SECONDS_TO_LIVE = 300;

/** Gives a domain to a website. */
export async function connectDomain(
  place: WebsitePlace,
  domain: string,
  domain_type: DomainProvider,
): Promise<Connection | undefined> {
  const ids = { chat_id: place.chatId, website_id: place.websiteId };
  const setup = await done(
    chatWebsiteApi.configWebsiteCustomDomain({ ...ids, tar_domain: domain, domain_type }),
    ({ base_resp: refusal }) => {
      const isInUse = refusal?.status_code === WebsiteErrorCode.DOMAIN_IN_USE;
      return (!isInUse && refusal?.status_msg) || t('duplicate_domain_error');
    },
  );
  if (!setup) return undefined;
  if (setup.can_set_domain_directly) {
    const binding = chatWebsiteApi.bindChatCustomWebsite({ ...ids, custom_domain: domain, domain_type });
    if (!(await done(binding, 'domain_bind_error'))) return undefined;
    followDomain(place, domain, domain_type);
    toast.success(t('domain_connected_successfully'));
    return { step: 'connected' };
  }
  const holder = Number(setup.already_connected_chat_id);
  if (holder) {
    toast.error(t('domain_already_bind_to_other_chat', holder));
    return { step: 'taken', chatId: holder, taken: await findTaken(holder, domain) };
  }
  const { entri_application_id: applicationId, entri_token: token, entri_trace_id: userId = '' } = setup;
  const value = setup.tar_a_record || setup.tar_cname;
  if (applicationId && token && value) {
    const type = setup.tar_a_record ? 'A' : 'CNAME';
    const dnsRecords = [{ type, host: dnsHostRecord(domain), value, ttl: SECONDS_TO_LIVE }] as const;
    return { step: 'registrar', request: { applicationId, token, userId, prefilledDomain: domain, dnsRecords } };
  }
  toast.error(t('domain_connection_error'));
  return undefined;
}

async function findTaken(chatId: number, domain: string): Promise<TakenDomain | undefined> {
  const answer = await done(chatWebsiteApi.getChatWebsite({ chat_id: chatId }), 'domain_connection_error');
  for (const { website_id: websiteId, connect_domains = [] } of Object.values(answer?.chat_websites ?? {})) {
    const entry = connect_domains.find(
      ({ domain: known, type }) => type !== DomainProvider.Default && isSameHost(known, domain),
    );
    if (entry) return { place: { chatId, websiteId }, entry };
  }
  return undefined;
}
