import type { ToolGroupType } from '#contract/records/sub-agent-codes.ts';
import { toolGroupLabelKey } from '#pages/base/tool-calls/tool-group-label.ts';
import { t } from '#pages/base/translate.ts';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { ToolChoice } from './ToolChoice.tsx';
import { useToolGroups } from './use-tool-groups.ts';

interface ToolGroupChoiceProps {
  readonly fixed: readonly ToolGroupType[];
  readonly value?: ToolGroupType[];
  readonly onChange?: (groups: ToolGroupType[]) => void;
}

/** The tools of the service that a sub-agent may use. */
export function ToolGroupChoice({ fixed, value = [], onChange = () => {} }: ToolGroupChoiceProps) {
  const { groups, isLoading, hasFailed, reload } = useToolGroups();
  const tools = groups.map(({ type, description }) => {
    const label = toolGroupLabelKey(type);
    return { value: type, label: label ? t(label) : description };
  });
  return (
    <ToolChoice
      title={t('sub_agent_tools_builtin_title')}
      tools={tools}
      chosen={value}
      onChange={onChange}
      fixed={fixed}
      empty={hasFailed ? <LoadFailure onRetry={reload} /> : t(isLoading ? 'loading' : 'no_builtin_tools')}
    />
  );
}
