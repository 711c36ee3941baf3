import { appStore } from '../store/app-store.ts';
import { hasToken } from './token-storage.ts';

export function isLoggedIn(): boolean {
  const { isLogin, realUserID } = appStore.getState().user;
  return isLogin && realUserID !== '' && hasToken();
}
