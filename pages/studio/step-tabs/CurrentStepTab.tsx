import { Activity, useEffect, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { IframeDisplay } from '#pages/websites/preview/IframeDisplay.tsx';
import { useEditedWebsite } from '#pages/websites/use-edited-website.ts';
import { TaskFilesGallery } from '../results/TaskFilesGallery.tsx';
import { loadStepViews } from '../steps/step-views.ts';
import { ToolCallDetailPanel } from '../steps/ToolCallDetailPanel.tsx';
import type { PanelTabProps } from '../tabs/panel-tab.ts';
import styles from './CurrentStepTab.module.css';
import { selectCurrentWork } from './shown-step.ts';

/**
 * Follows the agent: its newest step, from the first word to the result, and in the end what the task has brought. While
 * the user picks elements of a website, it shows that.
 */
export default function CurrentStepTab({ isVisible }: PanelTabProps) {
  const chatId = useAppSelector(({ history }) => history.currentChatId);
  useEffect(() => {
    const request = requestIdleCallback(loadStepViews);
    return () => cancelIdleCallback(request);
  }, []);
  return (
    <Activity mode={isVisible ? 'visible' : 'hidden'}>
      <CurrentStep key={chatId} />
    </Activity>
  );
}

function CurrentStep() {
  const [select] = useState(selectCurrentWork);
  const shown = useAppSelector(select);
  const language = useAppSelector(({ history }) => history.language);
  const editedWebsite = useEditedWebsite();
  if (editedWebsite) {
    return (
      <div className={styles.website}>
        <IframeDisplay src={editedWebsite} enableHighlight />
      </div>
    );
  }
  if (!shown) return <p className={styles.empty}>{t('no_steps_yet')}</p>;
  if ('msg_id' in shown) return <TaskFilesGallery data={shown} isDefaultTab />;
  return <ToolCallDetailPanel {...shown} language={language} isDefaultTab />;
}
