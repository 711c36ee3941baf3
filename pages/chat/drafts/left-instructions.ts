import { getTabDeviceId } from '#pages/core/sign-in/device-ids.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import { entryAt, entryKey, INSTRUCTIONS } from './draft-entries.ts';

/** What a tab that is no more has left for the chat to come is written here now: its instructions come along. */
export function takeLeftInstructions(tab: string): void {
  const key = entryKey(INSTRUCTIONS, tab);
  const instructions = entryAt(key)?.text;
  if (tab === getTabDeviceId() || !instructions || appStore.getState().projectDraft.instructions) return;
  localStorage.removeItem(key);
  appStore.dispatch(projectDraftActions.updateProjectDraft({ instructions }));
}
