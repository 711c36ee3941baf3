import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import {
  type ModelOption,
  type SendMessageRequest,
  ChatStatus,
  ChatType,
  ModelType,
  StorageType,
  WorkspaceStorageMode,
} from '#contract/records/chat.ts';
import { MessageType, type ChatMessage } from '#contract/records/message.ts';
import { handoverOf } from '../agent/browser-scripts.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';
import { chatObject } from '../store/object-store.ts';
import { rememberChoices, startChat } from '../store/start-chat.ts';
import { type ChatStore, type StoredChat, toFamilySession } from '../store/chat-store.ts';

const chatId = z.int().positive();
const ids = z.array(chatId);
/** Opaque to the client: it may keep it as text. */
const cursor = z.coerce.number().nullish();

const listFields = {
  page_size: z.int().positive().default(20),
  next_page_index_id: cursor,
  workspace_storage_mode: z.enum(WorkspaceStorageMode).optional(),
};

const MODELS: readonly ModelOption[] = [
  { model_type: ModelType.Auto, display_name: 'Auto' },
  { model_type: ModelType.Fast, display_name: 'Fast' },
  { model_type: ModelType.Standard, display_name: 'Standard' },
  { model_type: ModelType.Deep, display_name: 'Deep' },
];

const brief = ({ msg_id: id, msg_type: type, msg_content: text, timestamp }: ChatMessage) => ({
  msg_id: id,
  msg_type: type,
  msg_content: text.slice(0, 100),
  timestamp,
});

function findChat(chats: ChatStore, id: number): StoredChat {
  const chat = chats.find(id);
  if (!chat) throw new Refusal(`There is no chat ${id}`);
  return chat;
}

/** A chat as the client gets it: without what only the service keeps of it. */
function toServiceChat({
  shown: _shown,
  selected: _selected,
  unread: _unread,
  isListed: _listed,
  workspaceId: _workspace,
  schedule: _schedule,
  workspace_storage_mode: _mode,
  instructions_text: instructions,
  ...chat
}: StoredChat) {
  return { ...chat, ...(instructions && { instructions_id: String(chat.chat_id) }) };
}

export function chatOperations({ chats, workspaces, feed, agent, objects, reports }: Cloud): Operations {
  const fileReport = post(
    { chat_id: z.int(), event_id: z.string().min(1), files: z.array(z.looseObject({ success: z.int().nullish() })) },
    (body) => void reports.give(body.event_id, body.files),
  );
  /** Takes a message of the user back with all that came after it; a run that was under way ends. */
  const cutChat = async (id: number, messageId: number): Promise<ChatMessage> => {
    const message = chats.messages(id).find(({ msg_id }) => msg_id === messageId);
    if (message?.msg_type !== MessageType.User) throw new Refusal(`The user has not sent a message ${messageId}`);
    await agent.abandon(id);
    const gone = chats.messages(id).filter(({ timestamp }) => timestamp >= message.timestamp);
    chats.removeMessages(gone.map(({ msg_id }) => msg_id));
    if (chats.find(id)?.chat_status !== ChatStatus.Finished) feed.status(id, ChatStatus.Finished);
    return message;
  };

  return {
    'chat/list_chat': post(listFields, (body) => {
      const page = chats.list({
        workspaceId: workspaces.currentId,
        mode: body.workspace_storage_mode,
        after: body.next_page_index_id || undefined,
        size: body.page_size + 1,
      });
      const shown = page.slice(0, body.page_size);
      return {
        chats: shown.map(toServiceChat),
        brief_messages: shown.map((chat) => chats.messages(chat.chat_id, 1).map(brief)),
        next_page_index_id: page.length > shown.length ? shown.at(-1)?.chat_id : undefined,
      };
    }),

    'chat/get_chat_detail': post({ chat_id: chatId, size: z.int().min(0).default(500), cursor }, (body) => {
      const chat = findChat(chats, body.chat_id);
      const page = body.size ? chats.messages(chat.chat_id, body.size + 1, body.cursor || undefined) : [];
      const messages = page.slice(-body.size);
      return {
        chat: toServiceChat(chat),
        messages,
        next_cursor: page.length > messages.length ? messages[0]?.timestamp : undefined,
        family_chats: chats.family(chat.parent_chat_id).map(toFamilySession),
        chat_websites: chat.chat_websites ?? {},
      };
    }),

    'chat/send_msg': post(
      {
        text: z.string().trim(),
        attachments: z.array(z.looseObject({})).nullish(),
        chat_type: z.int().nullish(),
        chat_id: chatId.nullish(),
        revert_msg_id: chatId.nullish(),
        workspace_dir: z.string().nullish(),
        workspace_dir_should_append_chat_id: z.boolean().nullish(),
        run_mode: z.never().optional(),
      },
      async (body) => {
        if (!body.text && !body.attachments?.length) throw new Refusal('There is nothing to send');
        const request = body as unknown as SendMessageRequest;
        const chat = request.chat_id
          ? findChat(chats, request.chat_id)
          : startChat(chats, workspaces.currentId, request);
        const replaced = body.revert_msg_id ? await cutChat(chat.chat_id, body.revert_msg_id) : undefined;
        if (!replaced) rememberChoices(chats, chat, request);
        const message = feed.message(chat.chat_id, {
          msg_type: request.is_user_selection ? MessageType.UserSelection : MessageType.User,
          msg_content: body.text,
          attachments: replaced?.attachments ?? request.attachments,
          extra_info: request.website_selection ? { website_selection: request.website_selection } : undefined,
        });
        agent.start({ chatId: chat.chat_id, instruction: body.text });
        return {
          chat_id: chat.chat_id,
          msg_id: message.msg_id,
          workspace_dir: chats.find(chat.chat_id)?.workspace_dir,
        };
      },
    ),

    'chat/revert': post({ chat_id: chatId, revert_msg_id: chatId }, async (body) => {
      await cutChat(findChat(chats, body.chat_id).chat_id, body.revert_msg_id);
    }),

    'chat/stop_run_agent': post(
      { chat_id: chatId, stopped_by_browser_takeover: z.boolean().nullish() },
      async (body) => {
        findChat(chats, body.chat_id);
        const { stopped_by_browser_takeover: byTakeover } = body;
        await agent.stop(body.chat_id, byTakeover ? ChatStatus.StoppedByBrowserTakeover : ChatStatus.Finished);
      },
    ),

    // The user takes the agent's browser, and gives it back.
    'chat/stop_agent_browser_use': post({ chat_id: chatId }, (body) => {
      if (!reports.extend(handoverOf(body.chat_id))) throw new Refusal('The agent does not use a browser now');
    }),
    'chat/continue_agent_browser_use': post({ chat_id: chatId }, (body) => {
      if (!reports.give(handoverOf(body.chat_id), true)) throw new Refusal('The agent does not wait for its browser');
    }),

    'chat/continue_run_agent': post({ chat_id: chatId }, (body) => {
      findChat(chats, body.chat_id);
      agent.retry(body.chat_id);
    }),

    'chat/share_chat': post({ chat_id: chatId }, (body) => {
      findChat(chats, body.chat_id);
      return { share_chat_id: randomUUID() };
    }),

    'chat/continue_chat_with_agent': post({ origin_chat_id: chatId }, ({ origin_chat_id: id }) => {
      findChat(chats, id);
      const asked = chats.messages(id).findLast(({ msg_type: type }) => type === MessageType.User);
      chats.update(id, { chat_type: ChatType.Agent });
      // The page that asks shows it by itself.
      chats.addMessage(id, { msg_type: MessageType.ContinueWithAgent, msg_content: '' });
      agent.start({ chatId: id, instruction: asked?.msg_content ?? '' });
    }),

    'chat/new_session': post({ parent_chat_id: chatId, chat_type: z.enum(ChatType) }, (body) => {
      const parent = findChat(chats, body.parent_chat_id);
      const { chat_language, workspace_dir, model_option } = parent;
      const session = chats.create({
        chat_type: body.chat_type,
        storage_type: StorageType.Nas,
        parent_chat_id: parent.parent_chat_id,
        chat_language,
        workspace_dir,
        model_option,
      });
      return { chat: toServiceChat(session) };
    }),

    'chat/family_chat_state': post(
      {
        parent_chat_id: chatId,
        family_chats: z.array(
          z.looseObject({ chat_id: chatId, shown: z.boolean().nullish(), selected: z.boolean().nullish() }),
        ),
      },
      (body) => {
        const family = new Set(chats.family(body.parent_chat_id).map((chat) => chat.chat_id));
        for (const { chat_id: id, shown, selected } of body.family_chats) {
          if (!family.has(id)) throw new Refusal(`Chat ${id} does not belong to chat ${body.parent_chat_id}`);
          chats.update(id, { shown: shown ?? false, selected: selected ?? false });
        }
      },
    ),

    'chat/rename_chat': post({ chat_id: chatId, name: z.string().trim().min(1) }, (body) => {
      findChat(chats, body.chat_id);
      chats.update(body.chat_id, { chat_title: body.name });
    }),

    'chat/delete_chat': post({ chat_id: chatId }, async (body) => {
      findChat(chats, body.chat_id);
      await agent.abandon(body.chat_id);
      chats.remove(body.chat_id);
      objects.removeAll(chatObject(body.chat_id, ''));
    }),

    'chat/mget_unread_session': post({ chat_ids: ids }, (body) => ({
      unread_session_list: Object.fromEntries(
        body.chat_ids.map((id) => [
          id,
          chats
            .family(id)
            .filter((chat) => chat.unread)
            .map(toFamilySession),
        ]),
      ),
    })),

    'model/list': post({ agent_scene: z.looseObject({ agent_role: z.int() }) }, () => ({ models: MODELS })),

    // A file whose name begins with "blocked" shows what a refusal looks like.
    'chat/file_check': post({ files: z.array(z.looseObject({ file_name: z.string() })) }, (body) => ({
      pass: !body.files.some(({ file_name: name }) => name.startsWith('blocked')),
    })),

    'chat/clear_unread_session': post({ chat_id: chatId }, (body) => {
      for (const { chat_id: id, unread } of chats.family(body.chat_id)) {
        if (unread) chats.update(id, { unread: false });
      }
    }),

    // What ran on the user's machine. Late reports are taken too: the client did its part.
    'chat/report_tool_result': post(
      {
        chat_id: z.string().regex(/^\d+$/),
        tool_call_id: z.string().min(1),
        tool_result: z.object({ message: z.string(), is_error: z.boolean(), non_fatal_error: z.boolean() }),
        extend_waiting: z.literal(true).optional(),
      },
      (body) => {
        if (body.extend_waiting) reports.extend(body.tool_call_id);
        else reports.give(body.tool_call_id, body.tool_result);
      },
    ),
    'chat/desktop/report_file_upload': fileReport,
    'chat/desktop/report_file_download': fileReport,
  };
}
