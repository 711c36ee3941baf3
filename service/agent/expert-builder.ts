import { McpConnectionStatus } from '#contract/records/connector.ts';
import type { ExpertMcpConfig } from '#contract/records/expert.ts';
import { SubAgentType, ToolGroupType } from '#contract/records/sub-agent-codes.ts';
import { ToolType } from '#contract/records/tool-type.ts';
import type { ExpertSetup } from '../store/expert-store.ts';
import { titleOf } from './chat-title.ts';
import { plain } from './markdown.ts';
import type { Script } from './scripts.ts';
import type { Turn } from './turn.ts';

type Words = readonly [english: string, chinese: string];

/** What the expert is to do: "reviews contracts", "审查合同". */
function purposeIn(instruction: string): string | undefined {
  const text = instruction.trim().replace(/[.。!！]+$/, '');
  const english = /\b(?:create|build|make)\b.*?\b(?:expert|agent)\s+(?:that|who|which|to|for)\s+(.+)$/is.exec(text);
  const chinese = /(?:创建|制作|做|建)一个(?:能|会|可以)?(.+?)的?(?:专家|助手)$/s.exec(text);
  return (english ?? chinese)?.[1]?.trim();
}

/** "Contract expert" for one that reviews contracts. */
function nameFor(turn: Turn, purpose: string): string {
  if (turn.isChinese) return `${purpose.slice(0, 20)}专家`;
  const [, things] = /^\S+\s+(.+?)(?:,|\s+(?:and|for|from|in|on|to|with)\s|$)/.exec(purpose) ?? [];
  return things ? `${titleOf(things.replace(/(?<=[^s])s$/, ''))} expert` : titleOf(purpose);
}

/** The setup of a whole expert, in the steps in which the agent fills it in. */
function planFor(
  turn: Turn,
  purpose: string,
  connectors: ExpertMcpConfig[],
): (readonly [title: Words, setup: ExpertSetup])[] {
  const instructions = turn.inLanguage(
    `You are an expert that ${purpose}.\n\n- Say first what matters most.\n- Quote the place that you mean.\n- End with what to do next.`,
    `你是一位${purpose}的专家。\n\n- 先说最重要的。\n- 引用你所指的原文。\n- 最后给出下一步。`,
  );
  const reader = {
    type: SubAgentType.Custom,
    name: turn.inLanguage('Source reader', '资料阅读员'),
    description: turn.inLanguage('Reads long files and looks things up', '阅读长文件并查找资料'),
    system_prompt: turn.inLanguage('Read everything, report only what was asked for.', '通读全文，只报告所问内容。'),
    expert_mcp_custom_configs: [],
    tool_groups: [ToolGroupType.File, ToolGroupType.Bash, ToolGroupType.WebFetch],
  };
  return [
    [
      ['Name and description', '名称和描述'],
      { name: nameFor(turn, purpose), description: turn.isChinese ? purpose : titleOf(purpose) },
    ],
    [['Instructions', '指令'], { instructions_text: instructions }],
    [['Tools', '工具'], { sub_agents: [reader], mcp_custom_configs: connectors }],
  ];
}

interface Change {
  readonly title: Words;
  readonly setup: ExpertSetup;
}

/** What a wish changes in an expert that is there already. Whatever isn't understood becomes a rule of its own. */
function changeFor(wish: string, draft: ExpertSetup): Change {
  const name =
    /^(?:please\s+)?(?:call it|name it|rename it to)\s+(.+)$/i.exec(wish) ?? /(?:改名为|命名为|叫它)(.+)$/.exec(wish);
  if (name?.[1]) return { title: ['Name', '名称'], setup: { name: name[1].replace(/^["“]|["”]$/g, '') } };
  const variables = wish.match(/\b[A-Z][A-Z\d]*_[A-Z\d_]+\b/g);
  if (variables) {
    return { title: ['Variables', '变量'], setup: { envs: [...new Set([...(draft.envs ?? []), ...variables])] } };
  }
  if (/\bdatabase\b|数据库/i.test(wish)) return { title: ['Database', '数据库'], setup: { need_supabase: true } };
  const instructions_text = `${draft.instructions_text ?? ''}\n- ${wish}`.trim();
  return { title: ['Instructions', '指令'], setup: { instructions_text } };
}

/** Fills in the expert that is built in this chat, step by step, or changes it as it is told. */
export const buildExpert: Script = async (turn, { experts, connectors }) => {
  const fillIn = async ([english, chinese]: Words, setup: ExpertSetup) => {
    const title = turn.inLanguage(english, chinese);
    await turn.cloudStep({ name: 'update_expert', type: ToolType.DisplayOnlyToolCall, title, args: setup }, {});
    experts.changeDraft(turn.chatId, setup);
  };

  const wish = turn.instruction.trim();
  const { expert } = experts.draftIn(turn.chatId);
  const purpose = purposeIn(wish) ?? (expert.description ? undefined : wish);
  if (!purpose) {
    const { title, setup } = changeFor(wish, expert);
    await fillIn(title, setup);
    return turn.say(turn.inLanguage('Done. Anything else?', '改好了。还有别的吗？'));
  }

  await turn.say(
    turn.inLanguage(
      `An expert that ${plain(purpose)}: I will fill it in. You can watch it under “Configure”.`,
      `一位${plain(purpose)}的专家：我来填写，你可以在“配置”中查看。`,
    ),
  );
  const [connected] = connectors.added().filter(({ status }) => status === McpConnectionStatus.CONNECTED);
  const { server_name: name, base_url: url, type } = connected?.base_info ?? {};
  const chosen = name ? [{ name, url, type }] : [];
  for (const [title, setup] of planFor(turn, purpose, chosen)) await fillIn(title, setup);
  return turn.say(
    turn.inLanguage(
      'Your expert is ready to be tried. Talk to it under “Preview”, and tell me what to change, such as “Call it Clause checker” or “Answer in German”.',
      '专家已可试用。在“预览”中与它对话，并告诉我要改什么，例如“改名为条款检查员”或“用德语回答”。',
    ),
  );
};
