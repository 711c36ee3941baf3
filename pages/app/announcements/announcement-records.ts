import type { UpdateModalConfig } from '#contract/records/agent-config.ts';
import { type Fields, isFields } from '#pages/base/read-fields.ts';
import { readStoredJson, STORAGE_KEYS } from '#pages/core/storage-keys.ts';

// All pages share what the user has seen and closed.

const readRecord = (key: string): Fields => {
  const record = readStoredJson(key);
  return isFields(record) ? record : {};
};

export const isShowCaseClosed = (): boolean => readRecord(STORAGE_KEYS.showCaseModalInfo).show_case_modal === false;

export function rememberShowCaseClosed(): void {
  localStorage.setItem(STORAGE_KEYS.showCaseModalInfo, JSON.stringify({ show_case_modal: false }));
}

/** Whether an announcement is for this user, and newer than what they have read. */
export function isNews(update: UpdateModalConfig, userIds: readonly string[]): boolean {
  const { white_list_user_ids: readers = [], update_time: time } = update;
  if (readers.length > 0 && !readers.some((id) => id && userIds.includes(String(id)))) return false;
  const read = readRecord(STORAGE_KEYS.updateModalInfo);
  if (Object.keys(read).length === 0) return true;
  return typeof read.update_time === typeof time && (read.update_time as number) < (time as number);
}

export function rememberUpdateRead(update: UpdateModalConfig): void {
  const record = { ...readRecord(STORAGE_KEYS.updateModalInfo), ...update, is_read: true };
  localStorage.setItem(STORAGE_KEYS.updateModalInfo, JSON.stringify(record));
}
