import { type BaseWindow, dialog, type WebContents } from 'electron';
import { getPageLanguage } from '#main/modules/store/settings-store.ts';

const TEXTS = {
  en: { message: 'Leave without saving?', detail: 'What you changed has not been saved.', buttons: ['Leave', 'Stay'] },
  zh: { message: '不保存就离开？', detail: '您的修改尚未保存。', buttons: ['离开', '留下'] },
};

/** Pages with work that would be lost with them. They say so in advance: whether to quit must be decided at once. */
const unsavedPages = new WeakSet<WebContents>();

export const isUnsaved = (page: WebContents) => unsavedPages.has(page);

export function markUnsaved(page: WebContents, hasWork: boolean) {
  if (hasWork) unsavedPages.add(page);
  else unsavedPages.delete(page);
}

/** Answers whether the user gives up what is not saved. */
export function askToLeave(window: BaseWindow): boolean {
  // Nobody could see the question of a hidden window.
  if (window.isMinimized()) window.restore();
  window.show();
  const text = TEXTS[getPageLanguage()];
  return dialog.showMessageBoxSync(window, { type: 'warning', ...text, defaultId: 1, cancelId: 1 }) === 0;
}
