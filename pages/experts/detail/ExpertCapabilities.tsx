import clsx from 'clsx';
import { type ReactNode, useState } from 'react';
import type { Expert } from '#contract/records/expert.ts';
import { McpServerIcon } from '#pages/agent-setup/connectors/McpServerIcon.tsx';
import { useConnectorName } from '#pages/agent-setup/connectors/use-connector-name.ts';
import { t } from '#pages/base/translate.ts';
import { KeyIcon } from '#pages/icons/app-icons.tsx';
import styles from './ExpertCapabilities.module.css';
import { connectorsOf } from './expert-answer.ts';

/** How the expert works, and with what. */
export function ExpertCapabilities({ expert }: { readonly expert: Expert }) {
  const {
    instructions_text: instructions,
    sub_agents: subAgents = [],
    envs = [],
    need_supabase: needsDatabase,
  } = expert;
  const connectors = connectorsOf(expert);
  const nameOf = useConnectorName();
  return (
    <div className={styles.parts}>
      {instructions && (
        <Part title={t('tab_instructions')}>
          <Instructions key={expert.id} text={instructions} />
        </Part>
      )}
      {connectors.length + subAgents.length > 0 && (
        <Part title={t('title_capabilities')}>
          {connectors.length > 0 && (
            <Pills label="MCP">
              {connectors.map(({ name, type }) => (
                <li key={name} className={styles.pill}>
                  <McpServerIcon serverName={name} source={type} />
                  {nameOf(name)}
                </li>
              ))}
            </Pills>
          )}
          {subAgents.length > 0 && (
            <Pills label={t('sub_agent_modal_title')}>
              {subAgents.map(({ name }, index) => (
                <li key={`${index} ${name}`} className={styles.pill}>
                  {name}
                </li>
              ))}
            </Pills>
          )}
        </Part>
      )}
      {envs.length > 0 && (
        <Part title={t('tab_environment_variables')}>
          <ul className={styles.lines}>
            {envs.map((name) => (
              <li key={name}>
                <KeyIcon />
                {name}
              </li>
            ))}
          </ul>
        </Part>
      )}
      {needsDatabase && <Part title={t('expert_supabase')}>{t('supabase_need_enable')}</Part>}
    </div>
  );
}

function Part({ title, children }: { readonly title: string; readonly children: ReactNode }) {
  return (
    <section>
      <h2 className={styles.title}>{title}</h2>
      {children}
    </section>
  );
}

function Pills({ label, children }: { readonly label: string; readonly children: ReactNode }) {
  return (
    <div className={styles.pills}>
      <span>{label}</span>
      <ul className={styles.list}>{children}</ul>
    </div>
  );
}

/** The first lines; whoever wants to read on unfolds them. */
function Instructions({ text }: { readonly text: string }) {
  const [isOpen, setIsOpen] = useState(false);
  const [isLong, setIsLong] = useState(false);
  const measure = (element: HTMLParagraphElement | null) => {
    if (element && !isOpen) setIsLong(element.scrollHeight > element.clientHeight);
  };
  return (
    <>
      <p ref={measure} className={clsx(styles.instructions, !isOpen && styles.clamped)}>
        {text}
      </p>
      {isLong && (
        <button type="button" aria-expanded={isOpen} className={styles.more} onClick={() => setIsOpen(!isOpen)}>
          {t(isOpen ? 'show_less' : 'show_more')}
        </button>
      )}
    </>
  );
}
