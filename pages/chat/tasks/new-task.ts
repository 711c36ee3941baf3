import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { appStore } from '#pages/core/store/app-store.ts';
import { closeDialog } from '#pages/core/store/dialogs.ts';
import { leaveTask } from '#pages/core/store/shared-actions.ts';
import { START_SCREEN } from '../drafts/drafts.ts';
import { keepEarlyKeys } from '../drafts/early-keys.ts';
import { openPage } from './open-page.ts';

/** Starts a new task: on this tab's home page, or in a new tab while a task runs in this one. */
export function useNewTask(): () => Promise<void> {
  const navigate = useNavigate();
  return useCallback(async () => {
    const earlyKeys = keepEarlyKeys(START_SCREEN);
    earlyKeys.giveTo(START_SCREEN);
    if (!(await openPage('/', navigate))) return earlyKeys.stop();
    appStore.dispatch(leaveTask());
    closeDialog('confirm');
    return undefined;
  }, [navigate]);
}
