import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { appStore } from '#pages/core/store/app-store.ts';
import { closeDialog } from '#pages/core/store/dialogs.ts';
import { leaveTask } from '#pages/core/store/shared-actions.ts';
import { openPage } from './open-page.ts';

/** Starts a new task: on this tab's home page, or in a new tab while a task runs in this one. */
export function useNewTask(): () => Promise<void> {
  const navigate = useNavigate();
  return useCallback(async () => {
    if (!(await openPage('/', navigate))) return;
    appStore.dispatch(leaveTask());
    closeDialog('confirm');
  }, [navigate]);
}
