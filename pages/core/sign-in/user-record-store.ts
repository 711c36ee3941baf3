import type { SignInRecord } from '#contract/records/user.ts';
import { readStoredJson, STORAGE_KEYS } from '../storage-keys.ts';

/** Keeps the signed-in user for the next page, here and in the shell. The token has a place of its own. */
export function saveUserRecord({ token: _token, ...user }: SignInRecord): void {
  localStorage.setItem(STORAGE_KEYS.userRecord, JSON.stringify(user));
  const userName = user.userName || user.username;
  void desktopAPI.setUser({
    userID: user.userID,
    realUserID: user.realUserID,
    username: userName,
    userName: userName || '',
    email: user.userMail,
    userMail: user.userMail || '',
    avatar: user.webAvatar?.small,
    webAvatar: user.webAvatar,
    createTime: user.createTime,
    subUserName: user.subUserName || '',
    subUserAvatar: user.subUserAvatar || '',
    subUserSocialMediaUrl: user.subUserSocialMediaUrl || '',
  });
}

export function readUserRecord(): SignInRecord | undefined {
  const record = readStoredJson(STORAGE_KEYS.userRecord);
  return typeof record === 'object' ? (record as SignInRecord) : undefined;
}

export function clearUserRecord(): void {
  localStorage.removeItem(STORAGE_KEYS.userRecord);
  void desktopAPI.clearUser();
}
