import { useAppSelector } from '#pages/core/store/hooks.ts';
import { permissionManager } from './permission-manager.ts';
import { PermissionPrompt } from './PermissionPrompt.tsx';

/** The question of the open chat, if its agent waits for one. */
export default function CmdPermissionModal() {
  const request = useAppSelector(({ desktop }) => desktop.cmdPermissionModalInfo);
  return (
    <PermissionPrompt
      request={request}
      onAnswer={(requestId, answer) =>
        void permissionManager.resolvePermission(requestId, answer !== 'deny', answer === 'always')
      }
    />
  );
}
