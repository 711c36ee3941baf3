import { lazy, Suspense, useState, type ComponentType } from 'react';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { DialogName, DialogRequests } from '#pages/core/store/dialog-requests.ts';
import type { AppState } from '#pages/core/store/state.ts';

/** Each global dialog is listed here once. It reads its request from the store, and is loaded with the first one. */
export const DIALOGS = {
  deleteConfirmModal: lazy(() => import('./dialogs/DeleteConfirmModal.tsx')),
  cmdPermissionModalInfo: lazy(() => import('#pages/tools/permissions/CmdPermissionModal.tsx')),
  confirmRedirectExternalLinkModalInfo: lazy(() => import('./dialogs/ExternalLinkConfirmModal.tsx')),
} satisfies Partial<Record<DialogName, ComponentType>>;

export function GlobalDialogs() {
  return Object.entries(DIALOGS).map(([name, Dialog]) => (
    <DialogPlace key={name} name={name as DialogName} Dialog={Dialog} />
  ));
}

/** A dialog stays once it was asked for: it closes by itself, and keeps what it knows. */
function DialogPlace({ name, Dialog }: { readonly name: DialogName; readonly Dialog: ComponentType }) {
  const isWanted = useAppSelector((state) => isRequested(state, name));
  const [wasWanted, setWasWanted] = useState(isWanted);
  if (isWanted && !wasWanted) setWasWanted(true);
  return (
    (isWanted || wasWanted) && (
      <Suspense>
        <Dialog />
      </Suspense>
    )
  );
}

/** Requests that lie outside the `global` slice. */
const OTHER_REQUESTS: Partial<Record<DialogName, (state: AppState) => boolean>> = {
  showLoginModal: ({ user }) => user.showLoginModal,
  showLogoutModal: ({ user }) => user.showLogoutModal,
  showTeamKickoutModal: ({ user }) => user.showTeamKickoutModal,
  cmdPermissionModalInfo: ({ desktop }) => desktop.cmdPermissionModalVisible,
  confirmRedirectExternalLinkModalInfo: ({ desktop }) => Boolean(desktop.confirmRedirectExternalLinkModalInfo),
  inviteSuccess: ({ workspace }) => workspace.actionModalInfo?.type === 'invite_success',
  switchWorkspace: ({ workspace }) => workspace.actionModalInfo?.type === 'switch_workspace',
};

function isRequested(state: AppState, name: DialogName): boolean {
  const isElsewhere = OTHER_REQUESTS[name];
  if (isElsewhere) return isElsewhere(state);
  const request = state.global[name as keyof DialogRequests | 'searchModalVisible'];
  return typeof request === 'object' && 'visible' in request ? Boolean(request.visible) : Boolean(request);
}
