import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { safeStorage } from 'electron';
import { savePrivateFile } from './save-private-file.ts';

const KEY_LENGTH = 32;
const NONCE_LENGTH = 12;
const TAG_LENGTH = 16;

/** A text that lies encrypted in the settings file; `by` names the owner of the key. */
export interface Encrypted {
  readonly by: 'system' | 'key-file';
  readonly data: string;
}

/** Without a keyring the runtime would "encrypt" with a password that everybody knows. */
function hasSystemKey(): boolean {
  if (!safeStorage.isEncryptionAvailable()) return false;
  return process.platform !== 'linux' || safeStorage.getSelectedStorageBackend() !== 'basic_text';
}

function readKey(keyPath: string): Buffer | undefined {
  try {
    const key = readFileSync(keyPath);
    return key.length === KEY_LENGTH ? key : undefined;
  } catch {
    return undefined;
  }
}

function makeKey(keyPath: string): Buffer {
  const key = randomBytes(KEY_LENGTH);
  savePrivateFile(keyPath, key);
  return key;
}

/** Encrypts with the system's key, else with a random one in a file that only the user can read. */
export function encrypt(text: string, keyPath: string): Encrypted {
  if (hasSystemKey()) return { by: 'system', data: safeStorage.encryptString(text).toString('base64') };
  const nonce = randomBytes(NONCE_LENGTH);
  const cipher = createCipheriv('aes-256-gcm', readKey(keyPath) ?? makeKey(keyPath), nonce);
  const body = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
  return { by: 'key-file', data: Buffer.concat([nonce, cipher.getAuthTag(), body]).toString('base64') };
}

/** Throws when the key is gone or the text was changed. */
export function decrypt({ by, data }: Encrypted, keyPath: string): string {
  const bytes = Buffer.from(data, 'base64');
  if (by === 'system') return safeStorage.decryptString(bytes);
  const key = readKey(keyPath);
  if (!key) throw new Error(`No key in ${keyPath}`);
  const decipher = createDecipheriv('aes-256-gcm', key, bytes.subarray(0, NONCE_LENGTH));
  decipher.setAuthTag(bytes.subarray(NONCE_LENGTH, NONCE_LENGTH + TAG_LENGTH));
  return decipher.update(bytes.subarray(NONCE_LENGTH + TAG_LENGTH), undefined, 'utf8') + decipher.final('utf8');
}
