import type { ApiEnvelope } from '#contract/records/envelope.ts';
import { t } from '#pages/base/translate.ts';
import { done } from '#pages/core/api/done.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { fetchUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { fetchWorkspaceMembers } from '#pages/core/store/slices/workspace-slice.ts';
import { toast } from '#pages/core/toast.ts';

/** Reads anew who is in the team, and what the user may do there. Done when the members are there. */
export async function refreshTeam(workspaceId: number): Promise<void> {
  void appStore.dispatch(fetchUserExtraInfo());
  await appStore.dispatch(fetchWorkspaceMembers({ workspace_id: workspaceId }));
}

/** Tells the user what became of a change to a team; answers whether it was accepted. */
export async function sendToTeam(
  workspaceId: number,
  send: () => Promise<ApiEnvelope>,
  success: string,
): Promise<boolean> {
  const isDone = await done(send(), ({ base_resp: refusal }) => {
    // Others have probably changed the team meanwhile.
    void refreshTeam(workspaceId);
    return refusal?.status_msg || t('send_failed_by_no_available_agent');
  });
  if (isDone) toast.success(success);
  return Boolean(isDone);
}

export async function changeTeam(...change: Parameters<typeof sendToTeam>): Promise<boolean> {
  const isDone = await sendToTeam(...change);
  if (isDone) await refreshTeam(change[0]);
  return isDone;
}
