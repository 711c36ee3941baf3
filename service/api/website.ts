import { z } from 'zod';
import { AgentNotifyType } from '#contract/records/agent-event.ts';
import { DomainProvider } from '#contract/records/website-codes.ts';
import { exportDeck } from '../agent/export-deck.ts';
import { later } from '../agent/pace.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';

const oneWebsite = { chat_id: z.int(), website_id: z.int() };
const oneDomain = { ...oneWebsite, custom_domain: z.string().min(1), domain_type: z.enum(DomainProvider) };

const DOMAIN_IN_USE = 1401010071;

export function websiteOperations(cloud: Cloud): Operations {
  const { feed, sites, domains } = cloud;
  const find = (chatId: number, websiteId: number) => {
    const website = sites.find(chatId, websiteId);
    if (!website) throw new Refusal('There is no such website');
    return website;
  };
  return {
    'chat/get_chat_website': post({ chat_id: z.int() }, (body) => ({
      chat_websites: domains.websitesOf(body.chat_id),
    })),
    'chat/get_chat_target_website': post(oneWebsite, (body) => ({
      chat_website: find(body.chat_id, body.website_id),
    })),
    'chat/update_chat_website_watermark': post(
      { ...oneWebsite, remove_watermark: z.boolean() },
      ({ chat_id, website_id, remove_watermark }) =>
        sites.save(chat_id, { ...find(chat_id, website_id), remove_watermark }),
    ),
    'chat/delete_chat_website': post(oneWebsite, (body) => sites.remove(body.chat_id, body.website_id)),

    // A name below the service's own domain is set up at once, any other one at its registrar.
    'chat/config_website_custom_domain': post(
      { ...oneWebsite, tar_domain: z.string().min(1), domain_type: z.enum(DomainProvider) },
      ({ chat_id, website_id, tar_domain, domain_type }) => {
        find(chat_id, website_id);
        const holder = domains.holderOf(tar_domain);
        if (holder === chat_id) throw new Refusal('This domain is already connected', DOMAIN_IN_USE);
        if (holder) return { already_connected_chat_id: holder };
        if (domain_type === DomainProvider.OrbiskSpace) return { can_set_domain_directly: true };
        return {
          tar_cname: 'sites.example.com',
          entri_application_id: 'development',
          entri_token: 'development',
          entri_trace_id: `${chat_id}-${website_id}`,
        };
      },
    ),
    'chat/bind_chat_custom_website': post(oneDomain, (body) => {
      find(body.chat_id, body.website_id);
      domains.connect(body.chat_id, body.website_id, body.custom_domain, body.domain_type);
    }),
    'chat/unbind_chat_custom_website': post(oneDomain, (body) => {
      find(body.chat_id, body.website_id);
      domains.disconnect(body.chat_id, body.website_id, body.custom_domain);
    }),

    // These requests are accepted at once; how they ended is pushed.
    'chat/export_ppt': post({ ...oneWebsite, file_type: z.int() }, ({ chat_id, website_id, file_type }) => {
      find(chat_id, website_id);
      later(cloud, () => exportDeck(cloud, chat_id, file_type));
    }),
    'chat/deploy_website': post({ ...oneWebsite, website_type: z.int().nullish() }, ({ chat_id, website_id }) => {
      find(chat_id, website_id);
      later(cloud, () => {
        const isDeployed = sites.deploy(chat_id, website_id);
        const result = isDeployed ? { website_id } : { website_id, error: 'There is nothing to deploy' };
        feed.notify(chat_id, { type: AgentNotifyType.DeployWebsite, message: JSON.stringify(result) });
      });
    }),
  };
}
