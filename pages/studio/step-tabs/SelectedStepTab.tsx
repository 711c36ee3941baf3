import { Activity, useState } from 'react';
import { isShownResult } from '#pages/chat/results/studio-message.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { TaskFilesGallery } from '../results/TaskFilesGallery.tsx';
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

/** The step that the user picked in the chat, or the files of an earlier result. */
function SelectedStep() {
  const [select] = useState(selectPickedStep);
  const step = useAppSelector(select);
  const language = useAppSelector(({ history }) => history.language);
  const files = useAppSelector(({ history: { selectedChatMessage: picked } }) =>
    picked && isShownResult(picked) ? picked : undefined,
  );
  if (files) return <TaskFilesGallery data={files} isDefaultTab={false} />;
  return step && <ToolCallDetailPanel {...step} language={language} isDefaultTab={false} />;
}
