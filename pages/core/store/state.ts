import type { HistoryState } from '#pages/chat/history/history-slice.ts';
import type { StreamState } from '#pages/chat/streaming/stream-slice.ts';
import type { BrowserState } from '#pages/tools/browser/browser-slice.ts';
import type { DialogsState } from './dialogs.ts';
import type { DesktopState } from './slices/desktop-slice.ts';
import type { EditModeState } from './slices/edit-mode-slice.ts';
import type { ExpertState } from './slices/expert-slice.ts';
import type { GlobalState } from './slices/global-slice.ts';
import type { InputState } from './slices/layout-slice.ts';
import type { McpState } from './slices/mcp-slice.ts';
import type { ModelsState } from './slices/models-slice.ts';
import type { ProjectDraft } from './slices/project-draft-slice.ts';
import type { SlidesState } from './slices/slides-slice.ts';
import type { StudioState } from './slices/studio-slice.ts';
import type { SubAgentState } from './slices/sub-agent-slice.ts';
import type { UploadState } from './slices/upload-slice.ts';
import type { UserState } from './slices/user-slice.ts';
import type { WorkspaceState } from './slices/workspace-slice.ts';

/** Everything that a page keeps while it lives, by its owner; each page has its own. */
export interface AppState {
  user: UserState;
  global: GlobalState;
  dialogs: DialogsState;
  studio: StudioState;
  slides: SlidesState;
  upload: UploadState;
  history: HistoryState;
  input: InputState;
  editMode: EditModeState;
  desktop: DesktopState;
  workspace: WorkspaceState;
  stream: StreamState;
  subAgent: SubAgentState;
  mcp: McpState;
  models: ModelsState;
  browser: BrowserState;
  expert: ExpertState;
  projectDraft: ProjectDraft;
}

/** Slices of higher floors: `app/` hands their reducers to the store when the page starts. */
export type SuppliedSlice = 'history' | 'stream' | 'browser';
