import type { Workspace } from '#contract/records/workspace.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** The team, or the user alone, whose chats are shown; nothing until the service has told. */
export const selectCurrentWorkspace = ({ user }: AppState): Workspace | undefined =>
  user.workspaces.find(({ selected }) => selected);
