import type { GoogleApi, GoogleTokenInfo } from '#contract/records/google-token.ts';
import { parseJsonOrObject } from '#pages/base/parse-json-or-object.ts';
import { changeUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';

const GOOGLE_CONNECTORS: Readonly<Record<string, GoogleApi>> = {
  orbisk_google_drive: 'drive',
  orbisk_gmail: 'gmail',
  orbisk_google_calendar: 'calendar',
};

/** Which of Google's services a connector works with, if any. */
export const googleApiOf = (serverName: string): GoogleApi | undefined =>
  Object.hasOwn(GOOGLE_CONNECTORS, serverName) ? GOOGLE_CONNECTORS[serverName] : undefined;

type Tokens = { readonly [Name in `orbisk_google_${GoogleApi}`]?: GoogleTokenInfo };

function readTokens(json: string | undefined): Tokens {
  const { isObject, data } = parseJsonOrObject(json || '{}');
  return isObject ? (data as Tokens) : {};
}

/** A token that ends so soon would leave the agent outside in the middle of its work. */
const TIME_TO_WORK_MS = 300_000;

/** Whether the agent gets into this service of Google with what the user's settings hold. */
export function hasGoogleAccess(json: string | undefined, api: GoogleApi): boolean {
  const { expires_at: end } = readTokens(json)[`orbisk_google_${api}`] ?? {};
  return end !== undefined && end - Date.now() >= TIME_TO_WORK_MS;
}

/** Tells whether it is saved. The tokens for the other services stay. */
export const saveGoogleToken = (api: GoogleApi, token: GoogleTokenInfo | undefined): Promise<boolean> =>
  changeUserExtraInfo('google_auth_json', (json) =>
    JSON.stringify({ ...readTokens(json), [`orbisk_google_${api}`]: token }),
  );

/**
 * When its connector is removed; tells whether no token is left. Google itself isn't told: it would end the tokens for its
 * other services as well.
 */
export async function forgetGoogleToken(serverName: string): Promise<boolean> {
  const api = googleApiOf(serverName);
  return api === undefined || saveGoogleToken(api, undefined);
}
