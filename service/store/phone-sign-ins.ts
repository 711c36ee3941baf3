import { randomInt, randomUUID } from 'node:crypto';

/** Two people with WeChat; only the account's own has a phone number there. */
export const WECHAT_USERS = { robin: 'Robin Reed', newcomer: 'Somebody without a phone number' } as const;
export type WechatUser = keyof typeof WECHAT_USERS;

interface TextMessage {
  readonly phone: string;
  readonly code: string;
}

/** What the China edition signs in with: codes that arrive on a phone, and codes that a phone scans. */
export class PhoneSignIns {
  /** Newest first. */
  readonly messages: TextMessage[] = [];
  /** Scans, oldest first, each with the code that WeChat hands over for it. */
  readonly scans: { readonly code: string; readonly unionId: string }[] = [];
  readonly #withNumber = new Set<string>(['robin']);

  sendCode(phone: string): void {
    this.messages.unshift({ phone, code: String(randomInt(100_000, 1_000_000)) });
  }

  /** Only the last code of a number counts, and once. */
  takeCode(phone: string, code: string): boolean {
    const at = this.messages.findIndex((message) => message.phone === phone);
    if (this.messages[at]?.code !== code) return false;
    this.messages.splice(at, 1);
    return true;
  }

  scan(unionId: WechatUser): void {
    this.scans.push({ code: randomUUID(), unionId });
  }

  hasNumber(unionId: string): boolean {
    return this.#withNumber.has(unionId);
  }

  bindNumber(unionId: string): void {
    this.#withNumber.add(unionId);
  }
}
