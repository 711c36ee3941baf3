import { z } from 'zod';
import { readBuildSettings } from '#contract/build-settings.ts';
import { SubAgentType, ToolGroupType } from '#contract/records/sub-agent-codes.ts';
import type { BuiltInToolGroup, SubAgent } from '#contract/records/sub-agent.ts';
import { titleOf } from '../agent/chat-title.ts';
import { isChineseText } from '../agent/language.ts';
import { pause } from '../agent/pace.ts';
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

const PAGE_SIZE = 20;

/** The personal workspace when absent. */
type StoredSubAgent = Omit<SubAgent, 'id'> & { workspace_id?: number };

const fields = {
  name: z.string().trim().min(1),
  description: z.string().nullish(),
  system_prompt: z.string().nullish(),
};

export function subAgentOperations({ database, workspaces, pace }: Cloud): Operations {
  const own = new RecordStore<StoredSubAgent>(database, 'sub_agent');
  const find = (id: number) => {
    const found = own.find(id);
    if (!found) throw new Refusal('There is no such sub-agent');
    return found;
  };
  const add = (agent: object, workspaceId = workspaces.currentId) =>
    own.add({ ...(agent as StoredSubAgent), type: SubAgentType.Custom, workspace_id: workspaceId });

  return {
    'subagent/list': post(
      {
        type: z.int().nullish(),
        include_system_prompt: z.boolean().nullish(),
        workspace_id: z.int().nullish(),
        next_page_index_id: z.coerce.number().nullish(),
      },
      (body) => {
        const { next_page_index_id: after, workspace_id: workspaceId = workspaces.currentId } = body;
        const all =
          body.type === SubAgentType.BuildIn
            ? BUILT_IN
            : own.all().filter((agent) => (agent.workspace_id ?? 0) === workspaceId && (!after || agent.id < after));
        const page = all.slice(0, PAGE_SIZE);
        return {
          sub_agents: page.map((agent) => (body.include_system_prompt ? agent : { ...agent, system_prompt: '' })),
          next_page_index_id: all.length > page.length ? String(page.at(-1)?.id) : undefined,
        };
      },
    ),
    'subagent/get': post({ sub_agent_id: z.int() }, (body) => ({
      sub_agent: BUILT_IN.find(({ id }) => id === body.sub_agent_id) ?? find(body.sub_agent_id),
    })),
    'subagent/create': post({ ...fields, workspace_id: z.int().optional() }, ({ workspace_id: id, ...agent }) => ({
      sub_agent_id: add(agent, id).id,
    })),
    'subagent/generate': post(
      { query: z.string().trim().min(1), workspace_id: z.int().optional() },
      async ({ query, workspace_id: id }) => {
        await pause(pace.stepDelay * 4);
        return { sub_agent: add(describeSubAgent(query), id) };
      },
    ),
    'subagent/update': post({ sub_agent_id: z.int() }, ({ sub_agent_id: id, workspace_id: _workspace, ...changes }) =>
      own.save(id, { ...find(id), ...changes }),
    ),
    'subagent/delete': post({ sub_agent_id: z.int() }, (body) => own.remove(find(body.sub_agent_id).id)),
    'subagent/list_buildin_tool_group': post({}, () => ({ tool_groups: TOOL_GROUPS })),
  };
}

/** "An agent that checks contracts" becomes "Checks contracts", with a prompt that says so. */
function describeSubAgent(query: string): StoredSubAgent {
  const task = query
    .replace(/^(?:please )?(?:create |make |build )?(?:an? |the )?(?:sub-?)?agent (?:that|which|who|to|for) /i, '')
    .replace(/^(?:请)?(?:创建|制作|做)?(?:一个|个)?(.+?)的?(?:子)?智能体$/, '$1');
  const prompt = isChineseText(query)
    ? `你的任务：${task}。先弄清楚要求，再动手；不确定时就提问。`
    : `Your task: ${task}. First make sure what is wanted, then do it; ask when you are in doubt.`;
  return {
    name: titleOf(task),
    description: query,
    system_prompt: prompt,
    tool_groups: [ToolGroupType.File, ToolGroupType.Bash, ToolGroupType.WebFetch],
  };
}
