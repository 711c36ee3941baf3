import { z } from 'zod';
import { readBuildSettings } from '#contract/build-settings.ts';
import { SubAgentType, ToolGroupType } from '#contract/records/sub-agent-codes.ts';
import type { BuiltInToolGroup, SubAgent } from '#contract/records/sub-agent.ts';
import type { Cloud } from '../server/cloud.ts';
import { type Operations, post, Refusal } from '../server/operation.ts';
import { RecordStore } from '../store/record-store.ts';

const TOOL_GROUPS: readonly BuiltInToolGroup[] = [
  { type: ToolGroupType.File, name: 'File Operation', description: 'Read, write and search files' },
  { type: ToolGroupType.Bash, name: 'Code Execution', description: 'Run commands and programs' },
  { type: ToolGroupType.WebFetch, name: 'Web Fetch', description: 'Search the web and read pages' },
  { type: ToolGroupType.ImageGen, name: 'Image Generation', description: 'Draw and edit pictures' },
  { type: ToolGroupType.CloudDeploy, name: 'Website Deployment', description: 'Publish a website' },
  { type: ToolGroupType.BrowserTool, name: 'Browser Tools', description: 'Work in a browser', only_for_desktop: true },
];
const BUILT_IN: readonly SubAgent[] = [
  {
    id: 1,
    type: SubAgentType.BuildIn,
    name: 'Researcher',
    description: 'Finds sources and sums them up',
    tool_groups: [ToolGroupType.File, ToolGroupType.WebFetch],
  },
  {
    id: Number(readBuildSettings({}).browserSubAgentId),
    type: SubAgentType.BuildIn,
    name: 'Browser Expert',
    description: 'Works in a browser of its own',
    tool_groups: [ToolGroupType.BrowserTool],
  },
];

const fields = {
  name: z.string().trim().min(1),
  description: z.string().nullish(),
  system_prompt: z.string().nullish(),
};

export function subAgentOperations({ database }: Cloud): Operations {
  const own = new RecordStore<Omit<SubAgent, 'id'>>(database, 'sub_agent');
  const find = (id: number) => {
    const found = own.find(id);
    if (!found) throw new Refusal('There is no such sub-agent');
    return found;
  };
  return {
    'subagent/list': post({ type: z.int().nullish(), include_system_prompt: z.boolean().nullish() }, (body) => {
      const listed = body.type === SubAgentType.BuildIn ? BUILT_IN : own.all();
      return {
        sub_agents: listed.map((agent) => (body.include_system_prompt ? agent : { ...agent, system_prompt: '' })),
      };
    }),
    'subagent/get': post({ sub_agent_id: z.int() }, (body) => ({
      sub_agent: BUILT_IN.find(({ id }) => id === body.sub_agent_id) ?? find(body.sub_agent_id),
    })),
    'subagent/create': post(fields, ({ workspace_id: _workspace, ...agent }) => ({
      sub_agent_id: own.add({ ...(agent as unknown as Omit<SubAgent, 'id'>), type: SubAgentType.Custom }).id,
    })),
    'subagent/update': post({ sub_agent_id: z.int() }, ({ sub_agent_id: id, workspace_id: _workspace, ...changes }) =>
      own.save(id, { ...find(id), ...changes }),
    ),
    'subagent/delete': post({ sub_agent_id: z.int() }, (body) => own.remove(find(body.sub_agent_id).id)),
    'subagent/list_buildin_tool_group': post({}, () => ({ tool_groups: TOOL_GROUPS })),
  };
}
