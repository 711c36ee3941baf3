import { useEffect } from 'react';
import { startAnew } from '#pages/core/guard-ending.ts';
import { readUserRecord } from '#pages/core/sign-in/user-record-store.ts';
import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { userActions } from '#pages/core/store/slices/user-slice.ts';

/** The profile that the user edits in one tab shows in all of them; so does another user who signs in there. */
export function useProfileChanges(): void {
  useEffect(() => {
    const follow = ({ key }: StorageEvent) => {
      const record = key === STORAGE_KEYS.userRecord ? readUserRecord() : undefined;
      if (!record?.realUserID) return;
      const { isLogin, realUserID } = appStore.getState().user;
      if (record.realUserID !== realUserID) {
        if (isLogin) startAnew();
        return;
      }
      const { subUserName = '', subUserSocialMediaUrl = '' } = record;
      appStore.dispatch(userActions.updateUserInfo({ subUserName, subUserSocialMediaUrl }));
    };
    addEventListener('storage', follow);
    return () => removeEventListener('storage', follow);
  }, []);
}
