import type { SignInRecord } from '#contract/records/user.ts';
import { userServiceApi } from '../api/users.ts';
import { appStore } from '../store/app-store.ts';
import { userActions } from '../store/slices/user-slice.ts';
import { setAnonymousIds } from './device-ids.ts';
import { hasToken } from './token-storage.ts';
import { readUserRecord } from './user-record-store.ts';

/** Loads the signed-in user into the page. What the service leaves out stays as the sign-in has told it. */
export async function fetchUser(signedIn: SignInRecord = {}): Promise<void> {
  const { userInfo } = await userServiceApi.fetchUserInfo({ showToast: false });
  // The user may have signed out in the meantime.
  if (!userInfo || !hasToken()) return;
  const userID = userInfo.userID || signedIn.userID || '';
  const realUserID = userInfo.realUserID || signedIn.realUserID || '';
  appStore.dispatch(
    userActions.login({
      userID,
      realUserID,
      userName: userInfo.name || signedIn.userName,
      webAvatar: userInfo.avatarInfo ?? signedIn.webAvatar,
      userMail: userInfo.email || signedIn.userMail,
      subUserName: userInfo.subUserName || signedIn.subUserName,
      subUserAvatar: userInfo.subUserAvatar || signedIn.subUserAvatar,
      subUserSocialMediaUrl: userInfo.subUserSocialMediaUrl || signedIn.subUserSocialMediaUrl,
      createTime: signedIn.createTime,
      // Only a sign-in gives it, and the stored record is written anew.
      op_ticket: readUserRecord()?.op_ticket,
    }),
  );
  rememberUser({ userID, realUserID });
}

/** Under these ids the page goes on when the user signs out. */
export function rememberUser({ userID, realUserID }: { readonly userID: string; readonly realUserID: string }): void {
  appStore.dispatch(userActions.initAnonymousUser({ userID, realUserID }));
  setAnonymousIds(userID, realUserID);
}
