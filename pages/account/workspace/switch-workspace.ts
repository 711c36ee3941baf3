import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { workspaceApi } from '#pages/core/api/workspaces.ts';
import { pageChannel } from '#pages/core/page-channel.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { userActions } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';

const switches = pageChannel<number>('workspace-switches');

/** Whether the service accepted it; the user has been told why not. */
export type SwitchOutcome = 'switched' | 'refused' | 'unanswered';

/**
 * Changes the workspace in which the user works. It counts as soon as the service has accepted it; every page then loads
 * what belongs to it when it is looked at.
 */
export async function switchWorkspace(workspaceId: number): Promise<SwitchOutcome> {
  try {
    const answer = await workspaceApi.updateDefaultWorkspace({ workspace_id: workspaceId });
    if (!isAccepted(answer)) {
      toast.error(answer.base_resp?.status_msg || t('switch_failed_toast'));
      return 'refused';
    }
  } catch (error) {
    // The API client has told the user.
    console.error('Failed to switch the workspace:', error);
    return 'unanswered';
  }
  toast.success(t('workspace_switch_success_toast'));
  select(workspaceId);
  switches.tell(workspaceId);
  return 'switched';
}

/** Hears of switches in other pages; answers how to stop listening. */
export const followWorkspaceSwitches = (): (() => void) => switches.hear(select);

function select(workspaceId: number): void {
  const { workspaces: known, isLogin } = appStore.getState().user;
  if (!isLogin) return;
  // A team that the user has just joined is not in the list yet.
  const isNew = !known.some(({ workspace_id: id }) => id === workspaceId);
  const workspaces = isNew ? [...known, { workspace_id: workspaceId }] : known;
  appStore.dispatch(
    userActions.setWorkspaces(
      workspaces.map((workspace) => ({ ...workspace, selected: workspace.workspace_id === workspaceId })),
    ),
  );
}
