import type { SubAgent } from '#contract/records/sub-agent.ts';
import { t } from '#pages/base/translate.ts';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { SwitchRow } from '#pages/ui/fields/SwitchRow.tsx';
import { McpServerIcon } from '../connectors/McpServerIcon.tsx';
import { useSubAgentTools } from './sub-agent-tools.ts';
import styles from './SubAgentSelectorItem.module.css';

interface SubAgentSelectorItemProps {
  readonly subAgent: SubAgent;
  readonly isOn: boolean;
  readonly isDisabled: boolean;
}

/** The label of a menu item that switches a sub-agent; what the sub-agent can do stands beside it. */
export function SubAgentSelectorItem({ subAgent, ...state }: SubAgentSelectorItemProps) {
  return (
    <Hint text={<Details subAgent={subAgent} />} placement="right" className={styles.card}>
      <span>
        <SwitchRow name={subAgent.name} {...state} />
      </span>
    </Hint>
  );
}

function Details({ subAgent }: { readonly subAgent: SubAgent }) {
  const { groups, connectors } = useSubAgentTools(subAgent);
  return (
    <div className={styles.details}>
      <strong>{subAgent.name}</strong>
      <p>{subAgent.description}</p>
      {groups.length > 0 && (
        <>
          <h4>{t('builtin_tools')}</h4>
          <div className={styles.chips}>
            {groups.map(({ key, text }) => (
              <span key={key}>{text}</span>
            ))}
          </div>
        </>
      )}
      {connectors.length > 0 && (
        <>
          <h4>{t('mcp_tools')}</h4>
          <div className={styles.chips}>
            {connectors.map(({ key, text }) => (
              <span key={key}>
                <McpServerIcon serverName={key} />
                {text}
              </span>
            ))}
          </div>
        </>
      )}
    </div>
  );
}
