import { useState } from 'react';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import type { SubAgent } from '#contract/records/sub-agent.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { deleteSubAgent, fetchSubAgentDetail } from '#pages/core/store/slices/sub-agent-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { DeleteIcon, EditIcon, MoreIcon } from '#pages/icons/action-icons.tsx';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/Dropdown.tsx';
import { IconButton } from '#pages/ui/IconButton.tsx';
import { IconTooltip } from '#pages/ui/IconTooltip.tsx';
import { SubAgentModalType } from './sub-agent-request.ts';
import { useSubAgentTools } from './sub-agent-tools.ts';
import styles from './SubAgentCard.module.css';

interface SubAgentCardProps {
  readonly subAgent: SubAgent;
}

/** One sub-agent in the list, with its tools. */
export function SubAgentCard({ subAgent }: SubAgentCardProps) {
  const { groups, connectors } = useSubAgentTools(subAgent);
  const [isExpanded, setIsExpanded] = useState(false);
  const readDetail = useDetail(subAgent);
  const tools = [...groups, ...connectors];
  return (
    <li className={styles.card}>
      <div className={styles.row}>
        <IconTooltip
          trigger={['hover', 'focus']}
          placement="bottomLeft"
          tooltipClassName={styles.details}
          tooltipText={<Details subAgent={subAgent} />}
        >
          <button type="button" className={styles.description} onMouseEnter={readDetail} onFocus={readDetail}>
            <span className={styles.name}>{subAgent.name}</span>
            <span>{subAgent.description}</span>
          </button>
        </IconTooltip>
        {tools.length > 0 && (
          <button
            type="button"
            aria-expanded={isExpanded}
            className={styles.toggle}
            onClick={() => setIsExpanded(!isExpanded)}
          >
            {isExpanded ? t('show_less') : `${tools.length} ${t('tools_enabled')}`}
            <ChevronIcon size={12} className={isExpanded ? undefined : styles.down} />
          </button>
        )}
        {subAgent.type === SubAgentType.Custom && <CardMenu subAgent={subAgent} />}
      </div>
      {isExpanded && (
        <ul className={styles.tools}>
          {tools.map(({ key, text }) => (
            <li key={key}>{text}</li>
          ))}
        </ul>
      )}
    </li>
  );
}

/** Reads the system prompt once, if the list came without it. */
function useDetail({ id, system_prompt }: SubAgent): () => void {
  const isKnown = useAppSelector(({ subAgent }) => subAgent.detailCachedIds.includes(id));
  const dispatch = useAppDispatch();
  return () => {
    if (id && !system_prompt && !isKnown) void dispatch(fetchSubAgentDetail({ sub_agent_id: id }));
  };
}

function Details({ subAgent: { description, system_prompt: prompt } }: SubAgentCardProps) {
  return (
    <>
      <p>{description}</p>
      {prompt && (
        <>
          <h4 className={styles.promptTitle}>{t('sub_agent_system_prompt')}</h4>
          <p className={styles.prompt}>{prompt}</p>
        </>
      )}
    </>
  );
}

function CardMenu({ subAgent }: SubAgentCardProps) {
  const dispatch = useAppDispatch();

  const edit = async () => {
    const answer = await dispatch(fetchSubAgentDetail({ sub_agent_id: subAgent.id }))
      .unwrap()
      .catch(() => undefined);
    openDialog('subAgents', { type: SubAgentModalType.Edit, subAgent: answer?.sub_agent ?? subAgent });
  };
  const remove = async () => {
    try {
      const answer = await dispatch(deleteSubAgent({ sub_agent_id: subAgent.id })).unwrap();
      if (isAccepted(answer)) toast.success(t('sub_agent_delete_success'));
      else toast.error(answer.base_resp?.status_msg || t('sub_agent_delete_failed'));
    } catch (error) {
      // The API client has told the user.
      console.error('Failed to delete a sub-agent:', error);
    }
    return true;
  };
  const askToRemove = () =>
    openDialog('confirm', {
      title: t('sub_agent_delete_modal_title'),
      text: `${subAgent.name}\n${t('sub_agent_delete_confirm_desc')}`,
      act: remove,
    });

  const menu: DropdownMenuItem[] = [
    { label: t('edit'), icon: <EditIcon size={16} />, onClick: () => void edit() },
    { label: t('confirm_delete'), icon: <DeleteIcon size={16} />, type: 'warning', onClick: askToRemove },
  ];
  return (
    <Dropdown menu={menu} iconSize={16}>
      <IconButton tip={t('more_actions')}>
        <MoreIcon />
      </IconButton>
    </Dropdown>
  );
}
