/** Keys of the stored shortcut record. */
export const SHORTCUT_KEYS = { MINI_CHAT_CREATE: 'miniChatCreate' } as const;
export const DEFAULT_SHORTCUT = { MINI_CHAT_CREATE: 'Alt+A' } as const;
