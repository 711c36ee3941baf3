import { ToolType } from '#contract/records/tool-type.ts';
import { toolCallSamples } from './samples/tool-calls/tool-call-samples.ts';
import type { Script } from './scripts.ts';

/** One of each family, in the order in which a long task would need them. */
const TOOLS = [
  ToolType.TodoWrite,
  ToolType.BatchSearchGoogle,
  ToolType.BrowserUse,
  ToolType.ReadFile,
  ToolType.WriteMultipleFiles,
  ToolType.StrReplaceEditor,
  ToolType.Bash,
  ToolType.GenImages,
  ToolType.PPTGenBatch,
  ToolType.CreateTable,
  ToolType.Deploy,
];

/** A long task in the cloud, to watch the agent at work: a step with each kind of tool. */
export const useEveryTool: Script = async (turn, { origin }) => {
  await turn.say(
    turn.inLanguage(
      'I will use one tool of each kind. Open a step to see what it did.',
      '我会把每类工具各用一次。点开步骤即可查看详情。',
    ),
  );
  const samples = toolCallSamples(origin());
  for (const type of TOOLS) {
    const { call } = samples.find((sample) => sample.call.tool_type === type) ?? {};
    if (!call) throw new Error(`There is no sample of the tool type ${type}`);
    const { tool_call_name: name, tool_call_args: args, tool_call_result_data: result } = call;
    await turn.cloudStep({ name, type, args: JSON.parse(args) as object }, result);
  }
  await turn.say(turn.inLanguage('That was one of each.', '每类工具都用过一次了。'));
};
