import clsx from 'clsx';
import { ChatType } from '#contract/records/chat.ts';
import { t } from '#pages/base/translate.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { ModeSubAgentIcon } from '#pages/icons/chat-mode-icons.tsx';
import chipStyles from '../chips.module.css';
import styles from './ChosenSubAgents.module.css';

/** The sub-agents that the user gave to the task, above its first message. */
export default function ChosenSubAgents() {
  const isOffered = useAppSelector(({ history }) => history.chatType === ChatType.AgentLab);
  const selected = useAppSelector(({ subAgent }) => subAgent.selectedSubAgents);
  // The one with a browser is a switch of its own.
  const shown = selected.filter(({ id }) => id !== Number(serviceSettings().browserSubAgentId));
  if (!isOffered || shown.length === 0) return null;
  return (
    <ul aria-label={t('sub_agent_btn')} className={clsx(chipStyles.chips, styles.subAgents)}>
      {shown.map(({ id, name }) => (
        <li key={id} title={name} className={chipStyles.chip}>
          <ModeSubAgentIcon />
          <span className={styles.name}>{name}</span>
        </li>
      ))}
    </ul>
  );
}
