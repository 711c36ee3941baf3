import { type Session, session } from 'electron';
import { isAppPage } from '#main/config/routes.ts';
import { mayLeave } from '#main/utils/open-outside.ts';

/** What any page may do. Clipboard, notifications, camera, place, devices and the like are for our own pages alone. */
const FREE_FOR_ALL = ['fullscreen', 'pointerLock', 'mediaKeySystem', 'storage-access', 'top-level-storage-access'];
const mayUse = (permission: string, address = '') => isAppPage(address) || FREE_FOR_ALL.includes(permission);

/** For pages that others wrote: without this the runtime would let them do all that they ask for. */
export function grantNothing(foreign: Session) {
  foreign.setPermissionCheckHandler(() => false);
  foreign.setPermissionRequestHandler((_page, _permission, answer) => answer(false));
}

/** Says what pages may do beyond showing themselves: without this the runtime would let every one do all. */
export function guardPermissions() {
  const { defaultSession } = session;
  defaultSession.setPermissionCheckHandler((_page, permission, origin, { requestingUrl }) =>
    mayUse(permission, requestingUrl ?? origin),
  );
  defaultSession.setPermissionRequestHandler((_page, permission, answer, details) => {
    if (permission !== 'openExternal') return answer(mayUse(permission, details.requestingUrl));
    // Also a provider's sign-in page may only use schemes that cannot start any program.
    const { externalURL = '' } = details as Electron.OpenExternalPermissionRequest;
    return answer(mayLeave(externalURL));
  });
}
