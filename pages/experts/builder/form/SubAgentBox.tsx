import { useRef, useState } from 'react';
import type { ExpertSubAgentConfig } from '#contract/records/expert.ts';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import type { SubAgent } from '#contract/records/sub-agent.ts';
import { type FormHandle, leaveForm } from '#pages/ui/dialogs/leave-form.ts';
import type { SubAgentRecord } from '#pages/agent-setup/sub-agents/save-sub-agent.ts';
import { SubAgentCreateEditModal } from '#pages/agent-setup/sub-agents/SubAgentCreateEditModal.tsx';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { toast } from '#pages/core/toast.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { connectorConfigs, nameOfConnector } from './connector-configs.ts';
import box from './ExpertCapabilitiesSection.module.css';
import { ExpertSubAgentCard } from './ExpertSubAgentCard.tsx';

const MOST_SUB_AGENTS = 10;

interface SubAgentBoxProps {
  readonly subAgents: readonly ExpertSubAgentConfig[];
  readonly onChange: (subAgents: ExpertSubAgentConfig[]) => void;
  readonly disabled: boolean;
}

/** The sub-agents that live inside the expert; the user's own ones know nothing of them. */
export function SubAgentBox({ subAgents, onChange, disabled }: SubAgentBoxProps) {
  const added = useAppSelector(({ mcp }) => mcp.mcpAddedServers);
  /** The place of the one that is edited; behind the last for a new one. */
  const [place, setPlace] = useState<number>();
  const [count, setCount] = useState(0);
  const form = useRef<FormHandle>(null);
  const isFull = subAgents.length >= MOST_SUB_AGENTS;
  const edited = subAgents[place ?? -1];

  const open = (wanted: number) => {
    if (disabled) return;
    if (wanted >= MOST_SUB_AGENTS) {
      toast.error(t('max_subagents_reached'));
      return;
    }
    setPlace(wanted);
    setCount(count + 1);
  };
  const close = () => setPlace(undefined);
  const take = ({ selected_mcps, ...record }: SubAgentRecord) => {
    if (place === undefined) return;
    const before = edited?.expert_mcp_custom_configs ?? [];
    const expert_mcp_custom_configs = connectorConfigs(selected_mcps, before, added);
    const config = { ...record, type: SubAgentType.Custom, expert_mcp_custom_configs };
    onChange(edited ? subAgents.with(place, config) : [...subAgents, config]);
  };
  const askToRemove = (removed: ExpertSubAgentConfig) =>
    openDialog('confirm', {
      title: t('sub_agent_delete_modal_title'),
      text: `${removed.name}\n${t('sub_agent_delete_confirm_desc')}`,
      button: t('confirm_delete'),
      act: () => {
        onChange(subAgents.filter((subAgent) => subAgent !== removed));
        return Promise.resolve(true);
      },
    });

  return (
    <div className={box.box}>
      {subAgents.length === 0 ? (
        <span className={box.empty}>{t('expert_config_subagent_placeholder')}</span>
      ) : (
        <ul className={box.content}>
          {subAgents.map((subAgent, index) => (
            <ExpertSubAgentCard
              // Their names need not differ.
              key={`${index} ${subAgent.name}`}
              subAgent={subAgent}
              onEdit={() => open(index)}
              onDelete={() => askToRemove(subAgent)}
              disabled={disabled}
            />
          ))}
        </ul>
      )}
      <IconButton
        tip={t('sub_agent_create_modal_title')}
        disabled={disabled}
        className={isFull ? box.full : undefined}
        onClick={() => open(subAgents.length)}
      >
        <AddIcon />
      </IconButton>
      <CustomModal
        open={place !== undefined}
        title={t(edited ? 'sub_agent_edit_modal_title' : 'sub_agent_create_modal_title')}
        width={750}
        height="80vh"
        maskClosable={false}
        closeOnEscape
        onCancel={() => leaveForm(Boolean(form.current?.hasUnsavedChanges()), close)}
      >
        <SubAgentCreateEditModal
          key={count}
          ref={form}
          initialData={edited && toSubAgent(edited)}
          onDirectSubmit={take}
          onClose={close}
        />
      </CustomModal>
    </div>
  );
}

const toSubAgent = ({
  expert_mcp_custom_configs: configs = [],
  ...subAgent
}: ExpertSubAgentConfig): Partial<SubAgent> => ({
  ...subAgent,
  selected_mcps: configs.map(nameOfConnector),
});
