import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { permissionManager } from './permission-manager.ts';
import { PermissionPrompt } from './PermissionPrompt.tsx';

/** The question of the open chat, if its agent waits for one. */
export default function CmdPermissionModal({ isOpen, request }: DialogProps<'permission'>) {
  return (
    <PermissionPrompt
      request={isOpen ? request : undefined}
      onAnswer={(requestId, answer) =>
        void permissionManager.resolvePermission(requestId, answer !== 'deny', answer === 'always')
      }
    />
  );
}
