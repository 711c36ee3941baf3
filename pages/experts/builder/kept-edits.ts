import { draftOwner } from '#pages/chat/drafts/draft-entries.ts';
import { readStoredJson, unsentKey } from '#pages/core/storage-keys.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import type { ExpertFormData } from './draft-form.ts';

const keyOf = (chatId: number) => `${unsentKey(draftOwner())}expert-form/${chatId}`;

/** What isn't saved outlives the page, when it ends or the service can't be reached. Values of variables don't: they are secrets. */
export function keepEdits(chatId: number): void {
  const { draftChatId, draftEdits } = appStore.getState().expert;
  const { environmentVariables: _secrets, ...edits } = draftChatId === chatId ? draftEdits : {};
  if (Object.keys(edits).length === 0) localStorage.removeItem(keyOf(chatId));
  else localStorage.setItem(keyOf(chatId), JSON.stringify(edits));
}

/** Brings back what a page before this one could not save. */
export function restoreEdits(chat_id: number): void {
  const fields = readStoredJson(keyOf(chat_id)) as Partial<ExpertFormData> | undefined;
  if (fields) appStore.dispatch(expertActions.editDraft({ chat_id, fields }));
}

export function forgetEdits(chatId: number): void {
  localStorage.removeItem(keyOf(chatId));
  if (appStore.getState().expert.draftChatId === chatId) appStore.dispatch(expertActions.dropDraftEdits());
}
