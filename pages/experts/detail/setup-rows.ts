import {
  isCustomConfigType,
  isRequirementConfigured,
  isRequirementDisconnected,
} from '#contract/records/expert-codes.ts';
import type { Expert, ExpertElementStatus, ExpertMcpConfig } from '#contract/records/expert.ts';
import { textOf } from '#pages/base/read-fields.ts';
import { recordIn } from '#pages/base/parse-json-or-object.ts';
import { connectorsOf } from './expert-answer.ts';

/** A connector that an expert works with. */
export interface McpSetupEntry {
  readonly name: string;
  readonly displayName: string;
  readonly isConfigured: boolean;
  readonly isDisconnected: boolean;
  readonly statusMessage?: string;
  readonly config?: ExpertMcpConfig;
}

/** The connectors that the user has added by address are set up one by one, all others in one place. */
export function sortConnectors(expert: Expert, { mcp_config_statuses: statuses }: ExpertElementStatus) {
  const builtIn: McpSetupEntry[] = [];
  const custom: McpSetupEntry[] = [];
  for (const { name = '', status_code: code, status_message: statusMessage, prefill_info: info } of statuses ?? []) {
    const prefill = recordIn(info);
    const config = connectorsOf(expert).find((one) => one.name === name);
    const isCustom = isCustomConfigType(Number(prefill.type ?? config?.type));
    (isCustom ? custom : builtIn).push({
      name,
      displayName: textOf(prefill, 'exhibit_name', 'name') || name,
      isConfigured: isRequirementConfigured(code),
      isDisconnected: isRequirementDisconnected(code),
      statusMessage,
      config,
    });
  }
  return { builtIn, custom };
}

type Variables = NonNullable<ExpertElementStatus['env_statuses']>;

/** The values that the user has given before, by the names of their variables. */
export const givenValues = (variables: Variables): Record<string, string> =>
  Object.assign(
    {},
    ...variables
      .filter(({ status_code: code }) => isRequirementConfigured(code))
      .map(({ prefill_info: info }) => recordIn(info)),
  ) as Record<string, string>;
