import type { ModelOption } from '#contract/records/chat.ts';
import type { Expert, ExpertInstanceData, ExpertMcpConfig, ExpertSubAgentConfig } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';

export interface EnvironmentVariable {
  readonly key: string;
  /** A secret. */
  readonly value: string;
}

/** An expert as the builder's form shows it. */
export interface ExpertFormData {
  readonly name: string;
  readonly modelOption?: ModelOption;
  readonly description: string;
  readonly instructions: string;
  readonly mcpCustomConfigs: readonly ExpertMcpConfig[];
  readonly subAgents: readonly ExpertSubAgentConfig[];
  readonly environmentVariables: readonly EnvironmentVariable[];
  readonly needSupabase: boolean;
  readonly iconUrl?: string;
}

export function toFormData(expert: Partial<Expert>, { environments = {} }: ExpertInstanceData): ExpertFormData {
  return {
    name: expert.name ?? '',
    modelOption: expert.model_option,
    description: expert.description ?? '',
    instructions: expert.instructions_text ?? '',
    mcpCustomConfigs: expert.mcp_custom_configs ?? [],
    subAgents: expert.sub_agents ?? [],
    environmentVariables: (expert.envs ?? []).map((key) => ({ key, value: environments[key] ?? '' })),
    needSupabase: expert.need_supabase ?? false,
    iconUrl: expert.icon_url || undefined,
  };
}

export function toDraft(form: ExpertFormData): { expert: Partial<Expert>; data: ExpertInstanceData } {
  const variables = form.environmentVariables.filter(({ key }) => key);
  return {
    expert: {
      name: form.name,
      description: form.description,
      instructions_text: form.instructions,
      icon_url: form.iconUrl ?? '',
      model_option: form.modelOption,
      mcp_custom_configs: [...form.mcpCustomConfigs],
      sub_agents: [...form.subAgents],
      need_supabase: form.needSupabase,
      envs: variables.map(({ key }) => key),
    },
    data: { environments: Object.fromEntries(variables.flatMap(({ key, value }) => (value ? [[key, value]] : []))) },
  };
}

/** Every expert has a name and a model, though nobody may have chosen them. */
export const withDefaults = (form: ExpertFormData, model: ModelOption | undefined): ExpertFormData => ({
  ...form,
  name: form.name || t('expert_new_name'),
  modelOption: form.modelOption ?? model,
});

export function isSameForm(one: ExpertFormData, other: ExpertFormData): boolean {
  const fields = Object.keys({ ...one, ...other }) as (keyof ExpertFormData)[];
  return fields.every((field) => JSON.stringify(one[field]) === JSON.stringify(other[field]));
}

/** Nobody has filled anything in. */
export const isUntouched = (form: ExpertFormData): boolean =>
  isSameForm(withDefaults({ ...form, modelOption: undefined }, undefined), withDefaults(toFormData({}, {}), undefined));

export const isComplete = ({ name, description }: ExpertFormData): boolean => Boolean(name && description);
