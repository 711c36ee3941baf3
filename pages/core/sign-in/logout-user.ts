import { userServiceApi } from '../api/users.ts';
import { storedKeys, unsentKey } from '../storage-keys.ts';
import { appStore } from '../store/app-store.ts';
import { logout, resetHistory } from '../store/shared-actions.ts';
import { projectDraftActions } from '../store/slices/project-draft-slice.ts';
import { dropKeptFiles } from '../uploads/kept-files.ts';
import { setLeaving } from './expired-session.ts';
import { clearToken } from './token-storage.ts';
import { clearUserRecord } from './user-record-store.ts';

/** Long enough for a service that can be reached; a network that swallows the question holds nobody back. */
const ANSWER_LIMIT_MS = 2000;

interface LogoutOptions {
  /** Whether the service is told; true when absent. */
  readonly callApi?: boolean;
  readonly afterLogout?: () => void;
  /** Stays in this window instead of going to the sign-in window. */
  readonly skipNavigate?: boolean;
}

/** Signs out here whatever the service says to it; never fails. */
export async function logoutUser({ callApi = true, afterLogout, skipNavigate }: LogoutOptions = {}): Promise<void> {
  void bashToolAPI.stopAll();
  if (callApi) {
    setLeaving(true);
    try {
      await Promise.race([userServiceApi.requestLogout(), new Promise((later) => setTimeout(later, ANSWER_LIMIT_MS))]);
    } catch (error) {
      console.error('Failed to tell the service of the sign-out:', error);
    }
    appStore.dispatch(resetHistory());
  }
  appStore.dispatch(projectDraftActions.clearProjectDraft());
  forgetUnsent(appStore.getState().user.realUserID);
  clearUserRecord();
  clearToken();
  setLeaving(false);
  appStore.dispatch(logout());
  afterLogout?.();
  if (!skipNavigate) void desktopAPI.navigateToLogin('logout:user_logout');
}

/** Only for users who sign out: a session that has expired goes on where it was. */
function forgetUnsent(realUserID: string): void {
  for (const key of storedKeys(unsentKey(realUserID))) localStorage.removeItem(key);
  void dropKeptFiles();
}
