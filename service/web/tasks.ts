import { z } from 'zod';
import { type SendMessageRequest, ChatType, WorkspaceStorageMode } from '#contract/records/chat.ts';
import { MessageType } from '#contract/records/message.ts';
import type { Cloud } from '../server/cloud.ts';
import { get, type Operations, post } from '../server/operation.ts';
import { startChat } from '../store/start-chat.ts';
import { escapeHtml, page } from './page.ts';

const CHOICES = Object.entries(ChatType)
  .map(([name, type]) => `<button name="chat_type" value="${type}">Begin a task of type ${name}</button>`)
  .join('<p></p>');

const FIRST_WISH = 'Plan a weekend at the harbour, and bring me everything';

/** Begins tasks as the web site and the phone do: without a folder on this machine. */
export function taskPages({ chats, workspaces, feed, agent }: Cloud): readonly Operations[] {
  const show = () => {
    const mode = WorkspaceStorageMode.Web;
    const begun = chats
      .list({ workspaceId: workspaces.currentId, mode })
      .map(({ chat_id: id, chat_title: title = 'New task' }) => `<li>${escapeHtml(title)} <small>${id}</small></li>`);
    const form = `<form method="post"><p><input name="text" aria-label="Task" value="${FIRST_WISH}" size="50"></p>${CHOICES}</form>`;
    const hint =
      '<p class="quiet">In the application they are found by search, and by the notice at their end. “Shop for me” has an agent of type Agent work in a browser that you can take over.</p>';
    return page('Tasks', `<h1>Tasks of the web site</h1>${form}<ul>${begun.join('')}</ul>${hint}`, { wide: true });
  };
  const begin = (text: string, chat_type: ChatType) => {
    const request: SendMessageRequest = { text, chat_type, workspace_storage_mode: WorkspaceStorageMode.Web };
    const { chat_id: chatId } = startChat(chats, workspaces.currentId, request);
    feed.message(chatId, { msg_type: MessageType.User, msg_content: text });
    agent.start({ chatId, instruction: text });
  };
  return [
    { '/tasks': get(show, 'open') },
    {
      '/tasks': post(
        { text: z.string().trim().min(1), chat_type: z.coerce.number().pipe(z.enum(ChatType)) },
        ({ text, chat_type: type }) => {
          begin(text, type);
          return show();
        },
        'open',
      ),
    },
  ];
}
