import { useState } from 'react';
import { SubAgentType } from '#contract/records/sub-agent-codes.ts';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { UnderlineTabs } from '#pages/ui/tabs/UnderlineTabs.tsx';
import { MagicCreateSubAgent } from './MagicCreateSubAgent.tsx';
import { SubAgentCard } from './SubAgentCard.tsx';
import { SubAgentModalType } from './sub-agent-request.ts';
import type { MagicCreate } from './use-magic-create.ts';
import { useSubAgentPages } from './use-sub-agent-pages.ts';
import { useToolGroups } from './use-tool-groups.ts';
import styles from './SubAgentManager.module.css';

/** All sub-agents: the user's own, which can be changed, and those of the service. */
export function SubAgentManager({ magic }: { readonly magic: MagicCreate }) {
  const [type, setType] = useState<SubAgentType>(SubAgentType.Custom);
  useToolGroups();
  const tabs = [
    {
      key: String(SubAgentType.Custom),
      label: t('sub_agent_cat_custom'),
      children: (
        <>
          <SubAgentList key="custom" type={SubAgentType.Custom} />
          <MagicCreateSubAgent magic={magic} />
        </>
      ),
    },
    {
      key: String(SubAgentType.BuildIn),
      label: t('sub_agent_cat_builtin'),
      children: <SubAgentList key="built-in" type={SubAgentType.BuildIn} />,
    },
  ];
  return (
    <UnderlineTabs
      items={tabs}
      activeKey={String(type)}
      onChange={(key) => setType(Number(key) as SubAgentType)}
      showBorderLine
      wrapperClassName={styles.manager}
      contentClassName={styles.content}
      panelClassName={styles.panel}
      tabBarExtraContent={
        <button
          type="button"
          className={styles.add}
          onClick={() => openDialog('subAgents', { type: SubAgentModalType.Create })}
        >
          <AddIcon size={16} />
          {t('add_more_subagent')}
        </button>
      }
    />
  );
}

function SubAgentList({ type }: { readonly type: SubAgentType }) {
  const { subAgents, state, reload, end } = useSubAgentPages(type);
  return (
    <div className={styles.scroller}>
      {state === 'failed' && <LoadFailure onRetry={reload} />}
      {state === 'ready' && subAgents.length === 0 && <p className={styles.empty}>{t('no_subagent_found')}</p>}
      <ul className={styles.list}>
        {subAgents.map((subAgent) => (
          <SubAgentCard key={subAgent.id} subAgent={subAgent} />
        ))}
      </ul>
      <div ref={end} className={styles.end} />
      {state === 'loading' && <LateLoader />}
    </div>
  );
}
