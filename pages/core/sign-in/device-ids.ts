import { STORAGE_KEYS, TAB_DEVICE_KEY } from '../storage-keys.ts';

export function getUuid(): string | null {
  return localStorage.getItem(STORAGE_KEYS.uuid);
}

export function setUuid(uuid: string): void {
  localStorage.setItem(STORAGE_KEYS.uuid, uuid);
}

/** The id that the service gave this device. */
export function getDeviceId(): string | null {
  return localStorage.getItem(STORAGE_KEYS.deviceId);
}

export function setDeviceId(deviceId: string): void {
  localStorage.setItem(STORAGE_KEYS.deviceId, deviceId);
}

export function setAnonymousIds(userID: string, realUserID: string): void {
  localStorage.setItem(STORAGE_KEYS.anonymousUserId, userID);
  localStorage.setItem(STORAGE_KEYS.anonymousRealUserId, realUserID);
}

/** The id of this tab, or a fresh one that is not kept; always eight digits. */
export function getTabDeviceId(fresh = false): string {
  const known = fresh ? null : sessionStorage.getItem(TAB_DEVICE_KEY);
  if (known) return known;
  const id = String(10_000_000 + Math.floor(Math.random() * 90_000_000));
  if (!fresh) sessionStorage.setItem(TAB_DEVICE_KEY, id);
  return id;
}
