import { randomBytes, randomUUID } from 'node:crypto';
import type { DatabaseSync } from 'node:sqlite';
import type { AuthTokens } from '#contract/records/settings.ts';

/** The one account of the development service. */
export const ACCOUNT = {
  userID: '700000000001',
  realUserID: '800000000001',
  name: 'Robin Reed',
  email: 'robin.reed@example.com',
} as const;

/** Sessions of the account. Renewing gives a further token: a page that still holds the older one stays signed in. */
export class AccountStore {
  readonly #database: DatabaseSync;
  readonly #identities = new Set<string>();

  constructor(database: DatabaseSync) {
    this.#database = database;
  }

  signIn(): Required<AuthTokens> {
    return { accessToken: this.#addToken(randomUUID()), idToken: this.issueIdentity({}) };
  }

  /** The token of an identity provider, in its usual form: three parts, the middle one readable. */
  issueIdentity(claims: Readonly<Record<string, string>>): string {
    const part = (record: object) => Buffer.from(JSON.stringify(record)).toString('base64url');
    const payload = { ...claims, sub: ACCOUNT.userID, email: ACCOUNT.email, name: ACCOUNT.name };
    const token = `${part({ alg: 'HS256', typ: 'JWT' })}.${part(payload)}.${randomBytes(32).toString('base64url')}`;
    this.#identities.add(token);
    return token;
  }

  knowsIdentity(token: string): boolean {
    return this.#identities.has(token);
  }

  renew(token: string): string {
    return this.#addToken(this.#session(token) ?? randomUUID());
  }

  signOut(token: string): void {
    this.#database.prepare('DELETE FROM tokens WHERE session = ?').run(this.#session(token) ?? '');
  }

  /** Every session ends, as when the user changes the password elsewhere. */
  signOutEverywhere(): void {
    this.#database.exec('DELETE FROM tokens');
  }

  isSignedIn(token: string): boolean {
    return this.#session(token) !== undefined;
  }

  #session(token: string): string | undefined {
    const row = this.#database.prepare('SELECT session FROM tokens WHERE token = ?').get(token);
    return row && String(row.session);
  }

  #addToken(session: string): string {
    const token = randomBytes(24).toString('base64url');
    this.#database.prepare('INSERT INTO tokens (token, session) VALUES (?, ?)').run(token, session);
    return token;
  }
}
