import { useState } from 'react';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import type { SubAgent } from '#contract/records/sub-agent.ts';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { fetchSubAgentDetail } from '#pages/core/store/slices/sub-agent-slice.ts';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { IconTooltip } from '#pages/ui/hints/IconTooltip.tsx';
import { SubAgentMenu } from './SubAgentMenu.tsx';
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
        {subAgent.type === SubAgentType.Custom && <SubAgentMenu subAgent={subAgent} />}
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
