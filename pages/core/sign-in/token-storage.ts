import { STORAGE_KEYS } from '../storage-keys.ts';

// The shell keeps a copy of the token, so that the next page can start signed in.

export function getToken(): string {
  return localStorage.getItem(STORAGE_KEYS.token) ?? '';
}

export function hasToken(): boolean {
  return getToken() !== '';
}

export function setToken(token: string): void {
  localStorage.setItem(STORAGE_KEYS.token, token);
  void desktopAPI.setTokens({ accessToken: token });
}

export function clearToken(): void {
  localStorage.removeItem(STORAGE_KEYS.token);
  void desktopAPI.clearTokens();
}
