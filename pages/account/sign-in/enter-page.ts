import type { SignInRecord } from '#contract/records/user.ts';
import { fetchUser } from '#pages/core/sign-in/fetch-user.ts';
import { setToken } from '#pages/core/sign-in/token-storage.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { userActions } from '#pages/core/store/slices/user-slice.ts';

/** Goes on in this page as the user who has just signed in; the shell keeps the session for the next start. */
export function enterPage(user: SignInRecord): void {
  setToken(user.token ?? '');
  appStore.dispatch(userActions.login(user));
  fetchUser(user).catch((error: unknown) => console.error('Failed to load the user after the sign-in:', error));
}
