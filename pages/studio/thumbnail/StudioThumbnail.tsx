import { useState } from 'react';
import { getToolCallStepTitle } from '#pages/base/tool-calls/describe-tool-call.ts';
import { t, tIn } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { StudioPanelIcon } from '#pages/icons/panel-icons.tsx';
import { selectCurrentWork } from '../step-tabs/shown-step.ts';
import { StepPreview } from './StepPreview.tsx';
import styles from './StudioThumbnail.module.css';

/** The way into the panel where that has no room of its own: what the agent does, small. */
export default function StudioThumbnail({ onClick }: { readonly onClick: () => void }) {
  const [select] = useState(selectCurrentWork);
  const work = useAppSelector(select);
  const language = useAppSelector(({ history }) => history.language);
  const step = work && 'data' in work ? work.data : undefined;
  const result = `${tIn(language, 'agent_completed_task')}${tIn(language, 'check_result')}${tIn(language, 'final_report_name')}`;
  const title = step ? getToolCallStepTitle(step, language) : work ? result : t('open_workspace_panel');
  return (
    <button type="button" className={styles.thumbnail} onClick={onClick}>
      <span aria-hidden className={styles.preview}>
        {step ? <StepPreview data={step} /> : <StudioPanelIcon />}
      </span>
      <span className={styles.title}>{title}</span>
    </button>
  );
}
