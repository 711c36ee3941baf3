import { z } from 'zod';
import { type ChatSearchItem, HistoryDateGroup } from '#contract/records/chat-search.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post } from '../server/operation.ts';
import type { StoredChat } from '../store/chat-store.ts';

const DAY = 24 * 60 * 60 * 1000;

function groupOf(time: number): HistoryDateGroup {
  const daysAgo = Math.ceil((new Date().setHours(0, 0, 0, 0) - time) / DAY);
  if (daysAgo <= 0) return HistoryDateGroup.Today;
  if (daysAgo === 1) return HistoryDateGroup.Yesterday;
  return daysAgo <= 7 ? HistoryDateGroup.LastWeek : HistoryDateGroup.Normal;
}

const toItem = ({ chat_id, chat_title = '', create_timestamp: timestamp }: StoredChat): ChatSearchItem => ({
  chat_id,
  task_name: chat_title,
  timestamp,
  title: groupOf(timestamp),
});

export function searchOperations({ chats, workspaces }: Cloud): Operations {
  const fields = {
    keyword: z.string().optional(),
    page_size: z.int().positive(),
    next_cursor: z.coerce.number().nullish(),
  };
  return {
    'chat/search_chat_by_name': post(fields, ({ keyword, page_size: size, next_cursor: cursor }) => {
      const wanted = keyword?.trim().toLowerCase() ?? '';
      const found = chats
        .list({ workspaceId: workspaces.currentId, after: cursor || undefined })
        .filter(({ chat_title: title = '' }) => title.toLowerCase().includes(wanted));
      const page = found.slice(0, size);
      return {
        [keyword === undefined ? 'default_list' : 'search_list']: page.map(toItem),
        has_more: found.length > size,
        next_page_index_id: String(page.at(-1)?.chat_id ?? ''),
      };
    }),
  };
}
