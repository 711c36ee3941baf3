import { z } from 'zod';
import { AgentNotifyType } from '#contract/records/agent-event.ts';
import { pause } from '../agent/pace.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';

export function websiteOperations({ chats, feed, pace, sites }: Cloud): Operations {
  const oneWebsite = { chat_id: z.int(), website_id: z.int() };
  const find = (chatId: number, websiteId: number) => {
    const website = sites.find(chatId, websiteId);
    if (!website) throw new Refusal('There is no such website');
    return website;
  };
  return {
    'chat/get_chat_website': post({ chat_id: z.int() }, (body) => ({
      chat_websites: chats.find(body.chat_id)?.chat_websites ?? {},
    })),
    'chat/get_chat_target_website': post(oneWebsite, (body) => ({
      chat_website: find(body.chat_id, body.website_id),
    })),
    // The request is accepted at once; how it ended is pushed.
    'chat/deploy_website': post({ ...oneWebsite, website_type: z.int().nullish() }, ({ chat_id, website_id }) => {
      find(chat_id, website_id);
      void pause(pace.stepDelay).then(() => {
        const isDeployed = sites.deploy(chat_id, website_id);
        const result = isDeployed ? { website_id } : { website_id, error: 'There is nothing to deploy' };
        feed.notify(chat_id, { type: AgentNotifyType.DeployWebsite, message: JSON.stringify(result) });
      });
    }),
  };
}
