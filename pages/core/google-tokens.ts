import { type McpMarketItem, McpServerSource } from '#contract/records/connector.ts';
import type { GoogleApi, GoogleTokenInfo } from '#contract/records/google-token.ts';
import { recordIn } from '#pages/base/parse-json-or-object.ts';
import { appStore } from './store/app-store.ts';
import { changeUserExtraInfo } from './store/slices/user-slice.ts';

const GOOGLE_CONNECTORS: Readonly<Record<string, GoogleApi>> = {
  orbisk_google_drive: 'drive',
  orbisk_gmail: 'gmail',
  orbisk_google_calendar: 'calendar',
};

type Connector = Pick<McpMarketItem, 'server_name' | 'type'>;

/** Which of Google's services a connector works with, if any. Users may give theirs any name, ours too. */
export const googleApiOf = ({ server_name: name, type }: Connector): GoogleApi | undefined =>
  type !== McpServerSource.UserCustomized && Object.hasOwn(GOOGLE_CONNECTORS, name)
    ? GOOGLE_CONNECTORS[name]
    : undefined;

type Tokens = { readonly [Name in `orbisk_google_${GoogleApi}`]?: GoogleTokenInfo };

const readTokens = (json: string | undefined) => recordIn(json) as Tokens;

/** A token that ends so soon would leave the agent outside in the middle of its work. */
const TIME_TO_WORK_MS = 300_000;

const isSpent = (token: GoogleTokenInfo | undefined, needed = TIME_TO_WORK_MS): boolean =>
  !token?.expires_at || token.expires_at - Date.now() < needed;

/** Whether the agent gets into this service of Google with what the user's settings hold. */
export const hasGoogleAccess = (json: string | undefined, api: GoogleApi): boolean =>
  !isSpent(readTokens(json)[`orbisk_google_${api}`]);

/** Tokens that Google has not renewed, because it wants to see the user. */
const refused = new Set<string>();

/** Tells whether it is saved. The tokens for the other services stay. */
export function saveGoogleToken(api: GoogleApi, token: GoogleTokenInfo | undefined): Promise<boolean> {
  // Google has just seen the user, and may renew the others now.
  if (token) refused.clear();
  return changeUserExtraInfo('google_auth_json', (json) =>
    JSON.stringify({ ...readTokens(json), [`orbisk_google_${api}`]: token }),
  );
}

/**
 * When its connector is removed; tells whether no token is left. Google itself isn't told: it would end the tokens for its
 * other services as well.
 */
export async function forgetGoogleToken(connector: Connector): Promise<boolean> {
  const api = googleApiOf(connector);
  return api === undefined || saveGoogleToken(api, undefined);
}

/**
 * Has Google renew, without the user, the tokens of these connectors that end before the needed time is over. Answers the
 * connectors for which Google wants to see the user; fails when Google, or the service, doesn't answer.
 */
export async function renewGoogleTokens(
  connectors: readonly string[] = Object.keys(GOOGLE_CONNECTORS),
  needed = TIME_TO_WORK_MS,
): Promise<readonly string[]> {
  const findSpent = () => {
    const tokens = readTokens(appStore.getState().user.userExtraInfo?.google_auth_json);
    return connectors.flatMap((connector) => {
      const api = googleApiOf({ server_name: connector });
      const token = api && tokens[`orbisk_google_${api}`];
      return token && isSpent(token, needed) ? { connector, api, token } : [];
    });
  };
  if (findSpent().length === 0) return [];
  // Google can take its time: only other renewals wait for it, not the other settings of the user.
  return navigator.locks.request('google-renewal', async () => {
    // Another page may have renewed them meanwhile.
    let isAnswered = await changeUserExtraInfo('google_auth_json', (json) => json);
    const left: string[] = [];
    for (const { connector, api, token } of isAnswered ? findSpent() : []) {
      const isRefused = refused.has(token.access_token);
      const answer = isRefused ? undefined : await desktopAPI.googleApiOAuth({ api, isSilent: true });
      if (answer?.success) isAnswered = await replaceToken(api, token, answer.token);
      else if (isRefused || /_required$|^access_denied$/.test(answer?.error ?? '')) {
        refused.add(token.access_token);
        left.push(connector);
      } else isAnswered = false;
      // If Google or the service is silent once, it is so for the others, too.
      if (!isAnswered) break;
    }
    if (!isAnswered) throw new Error('The access to Google could not be renewed');
    return left;
  });
}

/** The connector may be gone meanwhile, or its user may have signed out. */
const replaceToken = (api: GoogleApi, before: GoogleTokenInfo, after: GoogleTokenInfo): Promise<boolean> =>
  changeUserExtraInfo('google_auth_json', (json) => {
    const tokens = readTokens(json);
    const isStillThere = tokens[`orbisk_google_${api}`]?.access_token === before.access_token;
    return isStillThere ? JSON.stringify({ ...tokens, [`orbisk_google_${api}`]: after }) : json;
  });
