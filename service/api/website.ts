import { z } from 'zod';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post } from '../server/operation.ts';

export function websiteOperations({ chats }: Cloud): Operations {
  return {
    'chat/get_chat_website': post({ chat_id: z.int() }, (body) => ({
      chat_websites: chats.find(body.chat_id)?.chat_websites ?? {},
    })),
  };
}
