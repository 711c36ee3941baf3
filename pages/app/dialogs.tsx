import { lazy, Suspense, useState, type ComponentType } from 'react';
import { isChinaEdition } from '#pages/core/platform.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { closeDialog, type DialogName, type DialogProps } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';

type Dialogs = { readonly [Name in DialogName]: ComponentType<DialogProps<Name>> };

/** Each global dialog has its line here, and is loaded when it is asked for first. */
export const DIALOGS: Dialogs = {
  confirm: lazy(() => import('./dialogs/ConfirmDialog.tsx')),
  connectDomain: lazy(() => import('#pages/websites/settings/connection/ConnectCustomDomainModal.tsx')),
  connectors: lazy(() => import('#pages/agent-setup/connectors/McpModal.tsx')),
  connectorSettings: lazy(() => import('#pages/agent-setup/connectors/forms/McpSettingsModal.tsx')),
  customConnector: lazy(() => import('#pages/agent-setup/connectors/forms/AddCustomMcpModal.tsx')),
  expertDetail: lazy(() => import('#pages/experts/detail/ExpertDetailModal.tsx')),
  database: lazy(() => import('#pages/agent-setup/project/supabase/SupabaseConnectModal.tsx')),
  externalLink: lazy(() => import('./dialogs/ExternalLinkDialog.tsx')),
  changeRole: lazy(() => import('#pages/account/workspace/members/ChangeRoleModal.tsx')),
  inviteMember: lazy(() => import('#pages/account/workspace/members/InviteMemberModal.tsx')),
  inviteSuccess: lazy(() => import('#pages/account/workspace/InviteAcceptedDialog.tsx')),
  manageConnectors: lazy(() => import('#pages/agent-setup/connectors/ManageMcpModal.tsx')),
  leaveTeam: lazy(() => import('#pages/account/workspace/members/LeaveTeamModal.tsx')),
  notice: lazy(() => import('./dialogs/NoticeDialog.tsx')),
  showCases: lazy(() => import('./announcements/ShowCaseListModal.tsx')),
  permission: lazy(() => import('#pages/tools/permissions/CmdPermissionModal.tsx')),
  projectSettings: lazy(() => import('#pages/agent-setup/project/settings/ProjectSettingsModal.tsx')),
  publish: lazy(() => import('#pages/websites/gallery/PublishToGalleryModal.tsx')),
  removedFromTeam: lazy(() => import('#pages/account/workspace/RemovedFromTeamDialog.tsx')),
  settings: lazy(() => import('#pages/account/settings/SettingsModal.tsx')),
  secrets: lazy(() => import('#pages/agent-setup/project/secrets/GetSecretsModal.tsx')),
  scheduleEdit: lazy(() => import('#pages/agent-setup/schedules/ScheduleEditModal.tsx')),
  search: lazy(() => import('./search/SearchDialog.tsx')),
  shareLink: lazy(() => import('#pages/conversation/sharing/ShareLinkDialog.tsx')),
  signIn: lazy(() =>
    isChinaEdition()
      ? import('#pages/account/sign-in/china/ChinaLoginModal.tsx')
      : import('#pages/account/sign-in/GoogleLoginModal.tsx'),
  ),
  subAgents: lazy(() => import('#pages/agent-setup/sub-agents/SubAgentModal.tsx')),
  watermark: lazy(() => import('#pages/account/settings/DownloadWatermarkModal.tsx')),
  websiteSettings: lazy(() => import('#pages/websites/settings/WebsiteSettingsModal.tsx')),
};

export function GlobalDialogs() {
  return Object.entries(DIALOGS).map(([name, Dialog]) => (
    <DialogPlace key={name} name={name as DialogName} Dialog={Dialog as ComponentType<DialogProps<DialogName>>} />
  ));
}

interface DialogPlaceProps {
  readonly name: DialogName;
  readonly Dialog: ComponentType<DialogProps<DialogName>>;
}

/** A dialog stays once it was asked for: it fades out by itself, and keeps what it knows. */
function DialogPlace({ name, Dialog }: DialogPlaceProps) {
  const request = useAppSelector(({ dialogs }) => dialogs[name]);
  const [shown, setShown] = useState(request);
  if (request && request !== shown) setShown(request);
  if (!shown) return null;

  const close = () => {
    if (appStore.getState().dialogs[name] === shown) closeDialog(name);
  };
  return (
    <Suspense>
      <Dialog isOpen={Boolean(request)} request={shown} close={close} />
    </Suspense>
  );
}
