import { draftOwner } from '#pages/chat/drafts/draft-entries.ts';
import { readStoredJson, unsentKey } from '#pages/core/storage-keys.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { expertActions } from '#pages/core/store/slices/expert-slice.ts';
import type { ExpertFormData } from './draft-form.ts';

type Edits = Partial<ExpertFormData>;

const keyOf = (chatId: number) => `${unsentKey(draftOwner())}expert-form/${chatId}`;

/** What isn't saved yet outlives the page. Values of variables are secrets, and don't. */
function keepEdits(chatId: number): void {
  const { environmentVariables: _secrets, ...edits } = appStore.getState().expert.draftEdits;
  if (Object.keys(edits).length === 0) localStorage.removeItem(keyOf(chatId));
  else localStorage.setItem(keyOf(chatId), JSON.stringify(edits));
}

/** They were saved. What the user has changed since stays, unless the page has left the draft. */
export function settleEdits(chatId: number): void {
  if (appStore.getState().expert.draftChatId === chatId) keepEdits(chatId);
  else localStorage.removeItem(keyOf(chatId));
}

/** Changes the draft as the user sees it; it is saved shortly afterwards. */
export function editDraft(chat_id: number, fields: Edits): void {
  appStore.dispatch(expertActions.editDraft({ chat_id, fields }));
  if (appStore.getState().expert.draftChatId === chat_id) keepEdits(chat_id);
}

/** Brings back what a page before this one could not save. */
export function restoreEdits(chat_id: number): void {
  const fields = readStoredJson(keyOf(chat_id)) as Edits | undefined;
  if (fields) appStore.dispatch(expertActions.editDraft({ chat_id, fields }));
}

export function forgetEdits(chatId: number): void {
  localStorage.removeItem(keyOf(chatId));
  if (appStore.getState().expert.draftChatId === chatId) appStore.dispatch(expertActions.dropDraftEdits());
}
