import { ModelType } from '#contract/records/chat.ts';
import type { SubAgent } from '#contract/records/sub-agent.ts';
import type { ToolGroupType } from '#contract/records/sub-agent-codes.ts';
import { DEFAULT_SUB_AGENT_TOOL_GROUPS } from '#pages/core/chat-constants.ts';
import type { SubAgentRecord } from './save-sub-agent.ts';

export type FormValues = Omit<SubAgentRecord, 'model_option'> & { readonly model_type?: ModelType };

interface Beginning {
  readonly initialData?: Partial<SubAgent>;
  readonly defaultToolGroups?: readonly ToolGroupType[];
  readonly onDirectSubmit?: unknown;
}

/** What the form begins with. */
export function subAgentValues({ initialData, defaultToolGroups = [], onDirectSubmit }: Beginning): FormValues {
  const { name = '', description = '', system_prompt = '', selected_mcps = [], tool_groups } = initialData ?? {};
  const texts = { name, description, system_prompt, selected_mcps };
  if (!initialData)
    return { ...texts, tool_groups: [...new Set([...DEFAULT_SUB_AGENT_TOOL_GROUPS, ...defaultToolGroups])] };
  const ownGroups = tool_groups ?? [];
  return {
    ...texts,
    model_type: initialData.model_option?.model_type ?? ModelType.Auto,
    tool_groups: onDirectSubmit && ownGroups.length === 0 ? [...DEFAULT_SUB_AGENT_TOOL_GROUPS] : ownGroups,
  };
}

/** The model doesn't count: it is chosen again in a moment. */
export function differs(now: FormValues, before: FormValues): boolean {
  const texts = ['name', 'description', 'system_prompt'] as const;
  const lists = ['selected_mcps', 'tool_groups'] as const;
  const sorted = (values: readonly unknown[]) => values.map(String).toSorted().join('\n');
  return (
    texts.some((field) => now[field] !== before[field]) ||
    lists.some((field) => sorted(now[field]) !== sorted(before[field]))
  );
}
