import { globalShortcut } from 'electron';
import { logger } from '#main/utils/logger.ts';

/** "Command" in a recorded shortcut is the system key, which other systems know as "Super". */
export function toAccelerator(keys: string, platform: NodeJS.Platform = process.platform): string {
  if (platform === 'darwin') return keys;
  return keys
    .split('+')
    .map((key) => (/^(command|cmd)$/i.test(key.trim()) ? 'Super' : key))
    .join('+');
}

function register(keys: string, action: () => void): boolean {
  try {
    return globalShortcut.register(toAccelerator(keys), action);
  } catch {
    // The system throws at words that name no key.
    return false;
  }
}

/** The combination that this process holds: the stored one may have been reset meanwhile. */
let registered: string | undefined;

export function unregisterMiniChatShortcut() {
  if (registered === undefined) return;
  globalShortcut.unregister(toAccelerator(registered));
  logger.info(`[Desktop Settings] Unregistered shortcut: ${registered}`);
  registered = undefined;
}

/** Replaces the combination that opens the quick-input window. When the system refuses the new one, the old one stays. */
export function registerMiniChatShortcut(keys: string | undefined, showMiniChat: () => void): boolean {
  const previous = registered;
  unregisterMiniChatShortcut();
  if (!keys) return true;
  if (register(keys, showMiniChat)) {
    registered = keys;
    logger.info(`[Desktop Settings] Registered MiniChat shortcut: ${keys}`);
    return true;
  }
  console.error(`[Desktop Settings] Failed to register MiniChat shortcut: ${keys}`);
  if (previous !== undefined && register(previous, showMiniChat)) registered = previous;
  return false;
}
