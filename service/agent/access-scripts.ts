import { randomUUID } from 'node:crypto';
import { ChatStatus } from '#contract/records/chat.ts';
import { type ChatMessage, MessageType } from '#contract/records/message.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import { plain } from './markdown.ts';
import type { Script } from './scripts.ts';
import type { Turn } from './turn.ts';

const KEYS = ['WEATHER_API_KEY', 'TIDES_API_KEY'];

/** The step stays open: the client has a dialog for what is asked, which goes to the chat's settings. */
function ask({ feed, chatId }: Turn, name: string, type: ToolType, args: object): void {
  feed.message(chatId, {
    msg_type: MessageType.Agent,
    msg_content: '',
    tool_call: {
      tool_call_id: randomUUID(),
      tool_call_name: name,
      tool_type: type,
      tool_call_args: JSON.stringify(args),
      tool_call_status: ToolCallStatus.Start,
    },
  });
}

export const askForSecrets: Script = async (turn) => {
  await turn.say(
    turn.inLanguage('The weather and the tides each want a key of yours.', '天气服务和潮汐服务各需要你的一个密钥。'),
  );
  ask(turn, 'get_secrets', ToolType.GetSecrets, { secret_keys: KEYS });
  return ChatStatus.WaitInput;
};

export const askForDatabase: Script = async (turn) => {
  await turn.say(turn.inLanguage('The boats need a database to live in.', '船只信息需要一个数据库来存放。'));
  ask(turn, 'ask_for_supabase_auth', ToolType.SupabaseAuth, {});
  return ChatStatus.WaitSupabaseAuth;
};

/** The script that goes on after one of these requests, if this message was one. */
export function findAccessAnswer(asked: ChatMessage | undefined): Script | undefined {
  const call = asked?.tool_call;
  const script =
    call?.tool_type === ToolType.GetSecrets
      ? sayWhichKeysArrived
      : call?.tool_type === ToolType.SupabaseAuth
        ? sayWhichDatabase
        : undefined;
  if (!asked || !call || !script || call.tool_call_status !== ToolCallStatus.Start) return undefined;
  return (turn, tools) => {
    turn.feed.complete({ ...asked, tool_call: { ...call, tool_call_status: ToolCallStatus.Finished } });
    return script(turn, tools);
  };
}

/** Names only: whoever reads the chat must not learn a value. */
const sayWhichKeysArrived: Script = (turn) => {
  const values = turn.feed.chats.find(turn.chatId)?.backend_config?.sensitive_param ?? {};
  const list = (names: string[]) => names.map((name) => `\`${name}\``).join(', ');
  const arrived = KEYS.filter((name) => values[name]);
  const missing = KEYS.filter((name) => !values[name]);
  if (arrived.length === 0) {
    return turn.say(turn.inLanguage('Then I go on without the keys.', '那我就不用密钥继续。'));
  }
  const thanks = turn.inLanguage(
    `Thank you, these keys have arrived: ${list(arrived)}.`,
    `谢谢，已收到密钥：${list(arrived)}。`,
  );
  const rest = turn.inLanguage(` I go on without ${list(missing)}.`, `没有 ${list(missing)} 我也会继续。`);
  return turn.say(missing.length > 0 ? thanks + rest : thanks);
};

const sayWhichDatabase: Script = (turn) => {
  const project = turn.feed.chats.find(turn.chatId)?.backend_config?.supabase_config;
  const name = plain(project?.project_name ?? '');
  return turn.say(
    name
      ? turn.inLanguage(`The boats live in **${name}** now.`, `船只信息现在存放在 **${name}** 中。`)
      : turn.inLanguage('Then I keep the boats in a file.', '那我把船只信息存放在文件中。'),
  );
};
