import { getTabDeviceId } from '#pages/core/sign-in/device-ids.ts';
import { readStoredJson } from '#pages/core/storage-keys.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { projectDraftActions } from '#pages/core/store/slices/project-draft-slice.ts';
import { type DraftEntry, entryKey, INSTRUCTIONS } from './draft-entries.ts';

/** What another tab has left for the chat to come is written here now: its instructions come along. */
export function takeLeftInstructions(tab: string): void {
  const key = entryKey(INSTRUCTIONS, tab);
  const { text: instructions } = (readStoredJson(key) as DraftEntry | undefined) ?? {};
  if (tab === getTabDeviceId() || !instructions || appStore.getState().projectDraft.instructions) return;
  localStorage.removeItem(key);
  appStore.dispatch(projectDraftActions.updateProjectDraft({ instructions }));
}

/** Another tab has taken them over. */
export function giveLeftInstructions({ key, newValue }: StorageEvent): void {
  if (newValue !== null || key !== entryKey(INSTRUCTIONS)) return;
  appStore.dispatch(projectDraftActions.updateProjectDraft({ instructions: '' }));
}
