import { useNavigate } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { SwitchDialog } from './SwitchDialog.tsx';

/** The page has gone home with the new workspace by then. */
const SETTINGS_DELAY_MS = 500;

/** Greets whoever comes back from an invitation, and leads to the team. */
export default function InviteAcceptedDialog({ isOpen, request, close }: DialogProps<'inviteSuccess'>) {
  const navigate = useNavigate();
  const showTeam = () => {
    close();
    setTimeout(() => void openPage('/workspace-settings', navigate), SETTINGS_DELAY_MS);
  };
  return (
    <SwitchDialog
      isOpen={isOpen}
      title={t('invite_accepted_title')}
      text={t('invite_accepted_notice', request.inviteWorkspaceName)}
      button={t('invite_accepted_goto_btn')}
      workspaceId={request.inviteWorkspaceId}
      onSwitched={showTeam}
      onCancel={close}
    />
  );
}
