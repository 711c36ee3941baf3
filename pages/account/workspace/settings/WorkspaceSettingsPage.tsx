import { useEffect } from 'react';
import { Navigate } from 'react-router';
import { WorkspaceType } from '#contract/records/workspace-codes.ts';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import { fetchWorkspaceDetail, fetchWorkspaceMembers } from '#pages/core/store/slices/workspace-slice.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { useReturnToPage } from '#pages/ui/loading/use-return-to-page.ts';
import { refreshTeam } from '../members/change-team.ts';
import { useTeam } from '../use-team.ts';
import { MembersPage } from './MembersPage.tsx';
import { WorkspaceSettingsSidebar } from './WorkspaceSettingsSidebar.tsx';
import styles from './WorkspaceSettingsPage.module.css';

/** The name and the members of the current team. */
export default function WorkspaceSettingsPage() {
  const { currentWorkspace } = useTeam();
  useEffect(() => {
    document.title = t('Workspace_sidebar_settings_item');
  }, []);
  if (currentWorkspace?.workspace_type === WorkspaceType.PERSONAL) return <Navigate to="/" replace />;
  const id = currentWorkspace?.workspace_id;
  return (
    <div className={styles.page}>
      <WorkspaceSettingsSidebar />
      <div className={styles.section}>{id ? <TeamMembers key={id} workspaceId={id} /> : <LateLoader />}</div>
    </div>
  );
}

function TeamMembers({ workspaceId }: { readonly workspaceId: number }) {
  const dispatch = useAppDispatch();
  const team = useLoaded(async () => {
    const request = { workspace_id: workspaceId };
    await Promise.all([
      dispatch(fetchWorkspaceMembers(request)).unwrap(),
      dispatch(fetchWorkspaceDetail(request)).unwrap(),
    ]);
  }, [dispatch, workspaceId]);
  useReturnToPage(() => void refreshTeam(workspaceId));

  if (team.state === 'failed') return <LoadFailure onRetry={team.reload} />;
  return team.state === 'ready' ? <MembersPage /> : <LateLoader />;
}
