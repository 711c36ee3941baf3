import { Activity, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { ToolCallDetailPanel } from '../steps/ToolCallDetailPanel.tsx';
import type { PanelTabProps } from '../tabs/panel-tab.ts';
import styles from './CurrentStepTab.module.css';
import { selectCurrentStep } from './shown-step.ts';

/** Follows the agent: its newest step, from the first word to the result. */
export default function CurrentStepTab({ isVisible }: PanelTabProps) {
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  return (
    <Activity mode={isVisible ? 'visible' : 'hidden'}>
      <CurrentStep key={chatId} />
    </Activity>
  );
}

function CurrentStep() {
  const [select] = useState(selectCurrentStep);
  const step = useAppSelector(select);
  const language = useAppSelector(({ history }) => history.language);
  if (!step) return <p className={styles.empty}>{t('no_steps_yet')}</p>;
  return <ToolCallDetailPanel {...step} language={language} isDefaultTab />;
}
