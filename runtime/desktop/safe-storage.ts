import { createCipheriv, createDecipheriv, randomBytes } from 'node:crypto';
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import path from 'node:path';
import { app } from '../application/app.ts';
import type { Part } from '../part.ts';

const MARK = Buffer.from('v10');
const NONCE_LENGTH = 12;
const TAG_LENGTH = 16;

/** The key lies in the data folder, readable for its owner only: what Electron does without a keyring is no better. */
export class SafeStorage implements Part<Electron.SafeStorage> {
  #key: Buffer | undefined;

  #getKey() {
    const file = path.join(app.getPath('userData'), 'storage-key');
    if (!this.#key && !existsSync(file)) {
      mkdirSync(path.dirname(file), { recursive: true });
      writeFileSync(file, randomBytes(32), { mode: 0o600 });
    }
    return (this.#key ??= readFileSync(file));
  }

  isEncryptionAvailable() {
    return app.isReady();
  }
  getSelectedStorageBackend() {
    if (!app.isReady()) return 'unknown';
    return process.env['RUNTIME_KEYRING'] ? 'gnome_libsecret' : 'basic_text';
  }
  setUsePlainTextEncryption() {}
  #checkReady() {
    if (!app.isReady()) throw new Error('safeStorage cannot be used before app is ready');
  }

  encryptString(text: string) {
    this.#checkReady();
    const nonce = randomBytes(NONCE_LENGTH);
    const cipher = createCipheriv('aes-256-gcm', this.#getKey(), nonce);
    const encrypted = Buffer.concat([cipher.update(text, 'utf8'), cipher.final()]);
    return Buffer.concat([MARK, nonce, cipher.getAuthTag(), encrypted]);
  }

  decryptString(data: Buffer) {
    this.#checkReady();
    const failure = new Error('Error while decrypting the ciphertext provided to safeStorage.decryptString.');
    if (!data.subarray(0, MARK.length).equals(MARK)) throw failure;
    const nonceEnd = MARK.length + NONCE_LENGTH;
    const tagEnd = nonceEnd + TAG_LENGTH;
    try {
      const decipher = createDecipheriv('aes-256-gcm', this.#getKey(), data.subarray(MARK.length, nonceEnd));
      decipher.setAuthTag(data.subarray(nonceEnd, tagEnd));
      return decipher.update(data.subarray(tagEnd), undefined, 'utf8') + decipher.final('utf8');
    } catch (cause) {
      throw Object.assign(failure, { cause });
    }
  }
}
export const safeStorage = new SafeStorage();
