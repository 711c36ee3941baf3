import { ToolType } from '#contract/records/tool-type.ts';
import { Refusal } from '../server/operation.ts';
import { plain } from './markdown.ts';
import type { Script, Tools } from './scripts.ts';
import type { Turn } from './turn.ts';

/**
 * Asks every connector that is switched on for this chat, or those that are named, and answers what they say, as paragraphs. One that fails shows
 * it in its step.
 */
export async function askConnectors(
  turn: Turn,
  { connectors, connections }: Tools,
  wanted = turn.feed.chats.find(turn.chatId)?.selected_mcps ?? [],
): Promise<string[]> {
  const told: string[] = [];
  for (const server of wanted.length ? connectors.added() : []) {
    const { server_name, exhibit_name: name = server_name } = server.base_info;
    if (!wanted.includes(server_name)) continue;
    const step = {
      name: `mcp_custom.${server_name.replaceAll('.', '_')}.whats_new.v1`,
      type: ToolType.NameBasedToolType,
      args: { connector: name },
    };
    const asking = turn.step(step, () => connections.ask(server));
    const answer = await asking.catch((error: unknown) => {
      if (!(error instanceof Refusal)) throw error;
    });
    turn.signal.throwIfAborted();
    if (answer) told.push(`**${plain(name)}**: ${plain(answer.text)}`);
  }
  return told;
}

/** Says what the connectors told, or how to get some. */
export const useConnectors: Script = async (turn, tools) => {
  const told = await askConnectors(turn, tools);
  if (told.length > 0) return turn.say(told.join('\n\n'));
  const origin = tools.origin();
  return turn.say(
    turn.inLanguage(
      `No connector could tell me anything. Add one under **Tools**, **MCP**, **Manage MCP**, switch it on there, and ask me again.\n\nTwo servers of this machine are there for you to try as custom connectors:\n\n- \`${origin}/mcp/tides\`: open to everybody\n- \`${origin}/mcp/ferries\`: wants you to sign in`,
      `没有连接器能告诉我任何内容。请在**工具**、**MCP**、**管理 MCP** 中添加一个并启用，然后再问我一次。\n\n本机有两个服务器可作为自定义连接器试用：\n\n- \`${origin}/mcp/tides\`：无需登录\n- \`${origin}/mcp/ferries\`：需要登录`,
    ),
  );
};
