import { useEffect } from 'react';
import { updateUrlParams } from '#pages/base/addresses/update-url-params.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';

const PARAMETERS = ['invite_status', 'invite_workspace_name', 'invite_workspace_id'];
const READ_MS = 3000;

/** An accepted invitation leads to a page whose address names the team. */
export function useInvitationReturn(): void {
  const isLogin = useAppSelector(({ user }) => user.isLogin);
  useEffect(() => {
    if (!isLogin) return undefined;
    const query = new URLSearchParams(location.search);
    const [status, inviteWorkspaceName, inviteWorkspaceId] = PARAMETERS.map((name) => query.get(name));
    if (status !== 'success' || !inviteWorkspaceName || !Number(inviteWorkspaceId)) return undefined;
    openDialog('inviteSuccess', { inviteWorkspaceName, inviteWorkspaceId: Number(inviteWorkspaceId) });
    const timer = setTimeout(() => updateUrlParams({ deleteParams: PARAMETERS }), READ_MS);
    return () => clearTimeout(timer);
  }, [isLogin]);
}
