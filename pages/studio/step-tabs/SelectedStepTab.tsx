import { Activity, useState } from 'react';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { ToolCallDetailPanel } from '../steps/ToolCallDetailPanel.tsx';
import type { PanelTabProps } from '../tabs/panel-tab.ts';
import { selectPickedStep } from './shown-step.ts';

export default function SelectedStepTab({ isVisible }: PanelTabProps) {
  return (
    <Activity mode={isVisible ? 'visible' : 'hidden'}>
      <SelectedStep />
    </Activity>
  );
}

/** The step that the user picked in the chat. */
function SelectedStep() {
  const [select] = useState(selectPickedStep);
  const step = useAppSelector(select);
  const language = useAppSelector(({ history }) => history.language);
  return step && <ToolCallDetailPanel {...step} language={language} isDefaultTab={false} />;
}
