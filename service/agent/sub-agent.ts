import { ToolType } from '#contract/records/tool-type.ts';
import type { Script } from './scripts.ts';
import type { Turn } from './turn.ts';

const QUAYS: readonly (readonly [english: string, chinese: string])[] = [
  ['north quay', '北码头'],
  ['fish quay', '鱼市码头'],
  ['old pier', '旧栈桥'],
  ['ferry pier', '渡轮栈桥'],
  ['boatyard', '船厂'],
];

/** More steps than their box can show at once. */
async function findBerth(agent: Turn, origin: string): Promise<string> {
  for (const names of QUAYS) {
    const quay = agent.inLanguage(...names);
    await agent.say(agent.inLanguage(`Is there room at the ${quay}?`, `${quay}还有空位吗？`));
    const query = agent.inLanguage(`free berths ${quay}`, `${quay} 空闲泊位`);
    const snippet = agent.inLanguage('Berths, depths and prices, quay by quay.', '各码头的泊位、水深与价格。');
    const found = [
      { title: `${quay} - Field Notes`, link: `${origin}/sites/field-notes`, snippet, source: 'Field Notes' },
    ];
    const search = { name: 'batch_web_search', type: ToolType.BatchSearchGoogle, args: { queries: [{ query }] } };
    await agent.cloudStep(search, { data: [{ query, formatted_content: found }] });
  }
  const berth = agent.inLanguage('The **north quay** has two free berths.', '**北码头**有两个空闲泊位。');
  await agent.say(berth);
  return berth;
}

/** A part of the work goes to another agent, whose steps can be watched. */
export const askSubAgent: Script = async (turn, { origin }) => {
  await turn.say(turn.inLanguage('A researcher looks for a berth for me.', '我请一位研究员帮我找泊位。'));
  const name = turn.inLanguage('Researcher', '研究员');
  const prompt = turn.inLanguage('Find a free berth in the harbour', '在港口找一个空闲泊位');
  const berth = await turn.subAgentStep(name, prompt, (agent) => findBerth(agent, origin()));
  await turn.say(turn.inLanguage(`The researcher is back. ${berth}`, `研究员回来了。${berth}`));
};
