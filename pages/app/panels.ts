import { lazy, type ComponentType } from 'react';
import type { StudioTab } from '#pages/core/store/slices/studio-slice.ts';
import type { PanelTabProps } from '#pages/studio/tabs/panel-tab.ts';

/** What each tab of the workspace panel shows. A tab has its line here; its name and place stand in `STUDIO_TABS`. */
export const PANELS: Partial<Record<StudioTab, ComponentType<PanelTabProps>>> = {
  default: lazy(() => import('#pages/studio/step-tabs/CurrentStepTab.tsx')),
  workspace: lazy(() => import('#pages/studio/results/WorkspaceTab.tsx')),
  selected: lazy(() => import('#pages/studio/step-tabs/SelectedStepTab.tsx')),
  files: lazy(() => import('#pages/studio/files/StudioFilesTab.tsx')),
  browserView: lazy(() => import('#pages/studio/browser/AgentBrowserView.tsx')),
  file: lazy(() => import('#pages/studio/files/FileTab.tsx')),
  previewFile: lazy(() => import('#pages/studio/deliverables/DeliverablePreviewTab.tsx')),
  htmlViewer: lazy(() => import('#pages/studio/html-viewer/HtmlViewerTab.tsx')),
  searcSourceList: lazy(() => import('#pages/studio/sources/SearchSourceList.tsx')),
};
