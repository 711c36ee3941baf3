import { z } from 'zod';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';

const chatId = z.int().positive();

/** What belongs to a chat beside its messages: its instructions, secret variables and database. */
export function chatSettingsOperations({ chats, workspaces }: Cloud): Operations {
  return {
    // The record is kept whole: what it lacks is gone.
    'chat/update_chat_backend_config': post(
      {
        chat_id: chatId,
        backend_config: z.object({
          sensitive_param: z.record(z.string(), z.string()).optional(),
          supabase_config: z.looseObject({}).optional(),
        }),
      },
      ({ chat_id, backend_config }) => {
        if (!chats.find(chat_id)) throw new Refusal(`There is no chat ${chat_id}`);
        chats.update(chat_id, { backend_config });
      },
    ),
    'chat/get_supabase_config': post({ project_ids: z.array(z.string()) }, ({ project_ids: ids }) => {
      const used = new Set(
        chats
          .list({ workspaceId: workspaces.currentId })
          .map(({ backend_config: config }) => config?.supabase_config?.project_id),
      );
      return { used: Object.fromEntries(ids.map((id) => [id, used.has(id)])) };
    }),

    // A chat's record names its instructions; their text is long, and asked for when it is shown.
    'chat/get_instructions_text': post({ instructions_id: z.string() }, ({ instructions_id: id }) => ({
      instructions_text: chats.find(Number(id))?.instructions_text ?? '',
    })),
    'chat/count_tokens': post({ text: z.string() }, ({ text }) => ({ token_count: Math.ceil(text.length / 4) })),
  };
}
