import { t } from '#pages/base/translate.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { SupabaseModalScope } from '../access-requests.ts';
import { ConnectedProject } from './ConnectedProject.tsx';
import { ProjectSelection } from './ProjectSelection.tsx';
import { SupabaseAccount } from './SupabaseAccount.tsx';
import { SupabaseOrganizations } from './SupabaseOrganizations.tsx';

/** The user's databases: all of them, or the choice of one for a chat or an expert. */
export default function SupabaseConnectModal({ isOpen, request, close }: DialogProps<'database'>) {
  const isOfUser = request.type === SupabaseModalScope.User;
  return (
    <CustomModal
      open={isOpen}
      title={t(isOfUser ? 'supabase_integration' : 'connect_supabase_project')}
      width={600}
      closeOnEscape
      onCancel={close}
    >
      {!isOfUser && request.disabled ? (
        <ConnectedProject chatId={request.chatId} />
      ) : (
        <SupabaseAccount isUnasked={!isOfUser && request.isUnasked} onSignIn={isOfUser ? close : undefined}>
          {(supabase) =>
            isOfUser ? (
              <SupabaseOrganizations supabase={supabase} />
            ) : (
              <ProjectSelection request={request} supabase={supabase} close={close} />
            )
          }
        </SupabaseAccount>
      )}
    </CustomModal>
  );
}
