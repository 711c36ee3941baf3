import { ExpertUsageMode } from '#contract/records/expert-codes.ts';
import { askConnectors } from './ask-connectors.ts';
import { answerAnything } from './cloud-scripts.ts';
import { plain } from './markdown.ts';
import type { Script } from './scripts.ts';

/** Answers as the expert of the chat, so that its name and its instructions can be recognised. */
export const answerAsExpert: Script = async (turn, tools) => {
  const { experts } = tools;
  const { expert_ids: [id] = [], expert_usage_mode: mode } = turn.feed.chats.find(turn.chatId) ?? {};
  if (!id) throw new Error('The chat names no expert');
  const used = experts.all().find((expert) => expert.id === id);
  // Its creator has deleted it.
  if (!used) return answerAnything(turn, tools);
  const isTrial = mode === ExpertUsageMode.DraftUsing;
  const expert = isTrial && used.chat_id ? experts.draftIn(used.chat_id).expert : used;
  const { name = '', instructions_text: instructions = '', mcp_custom_configs: connectors = [] } = expert;
  const rules = instructions
    .split('\n')
    .flatMap((line) => (line.trim() ? [`- ${plain(line.replace(/^\s*-\s*/, ''))}`] : []));

  const names = connectors.map((connector) => connector.name);
  const told = await askConnectors(turn, tools, names);
  const asked = plain(turn.instruction.trim().replace(/\s+/g, ' ').slice(0, 120));
  const opening = turn.inLanguage(
    `**${plain(name)}** here. You asked: ${asked}`,
    `我是**${plain(name)}**。你的问题是：${asked}`,
  );
  const manner = turn.inLanguage('This is how I go about it:', '我会这样处理：');
  const nothing = turn.inLanguage('Nobody has told me yet how to work.', '还没有人告诉我该如何工作。');
  await turn.say([opening, ...(rules.length ? [manner, rules.join('\n')] : [nothing]), ...told].join('\n\n'));
};
