import type { SubAgent } from '#contract/records/sub-agent.ts';
import { toolGroupLabelKey } from '#pages/base/tool-calls/tool-group-label.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { useConnectorName } from '../connectors/use-connector-name.ts';

/** What a sub-agent can use, by the names that users know: groups of tools, and connectors. */
export function useSubAgentTools({ tool_groups = [], selected_mcps = [] }: SubAgent) {
  const groups = useAppSelector(({ subAgent }) => subAgent.buildInToolGroupsMap);
  const connectorName = useConnectorName();
  return {
    groups: tool_groups.map((type) => {
      const label = toolGroupLabelKey(type);
      return { key: type, text: label ? t(label) : (groups?.[type]?.name ?? '') };
    }),
    connectors: selected_mcps.map((name) => ({ key: name, text: connectorName(name) })),
  };
}
