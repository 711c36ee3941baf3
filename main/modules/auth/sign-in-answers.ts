import type { GoogleOAuthResult, GoogleTokenResult, OAuthCodeResult } from '#contract/bridge/auth.ts';
import { failure } from '#main/utils/failure.ts';
import { readTokenPayload } from './token-payload.ts';

// Each of these looks at one address that a sign-in window is about to open, and answers when the flow ends there.

export interface GoogleRequest {
  /** Where the identity service takes Google's answers. */
  readonly handlerAddress: string;
  readonly state: string;
}

const isForHandler = (url: URL, { handlerAddress }: GoogleRequest) => url.host === new URL(handlerAddress).host;
const notOurs = () => failure('The answer belongs to another sign-in (state does not match)');

export function readGoogleAnswer(
  address: string,
  request: GoogleRequest & { readonly nonce: string },
): GoogleOAuthResult | undefined {
  const url = URL.parse(address);
  if (!url) return undefined;
  const answer = new URLSearchParams(url.hash.slice(1));
  const idToken = answer.get('id_token');
  if (idToken && isForHandler(url, request)) {
    const payload = readTokenPayload(idToken);
    const isOurs = answer.get('state') === request.state && (!payload || payload.nonce === request.nonce);
    return isOurs ? { success: true, idToken } : notOurs();
  }
  return readGoogleRefusal(url, answer);
}

function readGoogleRefusal(url: URL, answer: URLSearchParams) {
  if (!url.searchParams.has('error') && !answer.has('error')) return undefined;
  return failure(url.searchParams.get('error') || answer.get('error') || 'Unknown error');
}

/** The same for a token that lets into one of Google's services. */
export function readGoogleToken(
  address: string,
  request: GoogleRequest & { readonly scope: string },
): GoogleTokenResult | undefined {
  const url = URL.parse(address);
  if (!url) return undefined;
  const answer = new URLSearchParams(url.hash.slice(1));
  const token = answer.get('access_token');
  if (!token || !isForHandler(url, request)) return readGoogleRefusal(url, answer);
  if (answer.get('state') !== request.state) return notOurs();
  const { scope } = request;
  // On Google's page the user can take single rights away, and still agree.
  if (!answer.get('scope')?.split(' ').includes(scope))
    return failure('The right that the connector needs was not given');
  const seconds = Number(answer.get('expires_in')) || 0;
  const times = { expires_in: seconds, expires_at: Date.now() + seconds * 1000 };
  return { success: true, token: { access_token: token, token_type: 'Bearer', scope, ...times } };
}

/** Tells the address at which a provider hands over its code. */
export type IsCallback = (url: URL) => boolean;

const isSameSite = (url: URL, other: URL) => url.protocol === other.protocol && url.host === other.host;

function parseAddress(name: string, address: string): URL {
  const url = URL.parse(address);
  if (!url) throw new Error(`${name} must be a whole address`);
  return url;
}

export function supabaseCallback(redirectUri: string | undefined): IsCallback {
  if (!redirectUri) return (url) => url.href.includes('/supabase/callback');
  const expected = parseAddress('redirectUri', redirectUri);
  return (url) => isSameSite(url, expected) && url.pathname === expected.pathname;
}

/** The prefix ends somewhere in the path: a longer host name is another site. */
export function prefixCallback(prefix: string): IsCallback {
  const expected = parseAddress('callbackUrlPrefix', prefix);
  return (url) =>
    isSameSite(url, expected) && (url.pathname + url.search).startsWith(expected.pathname + expected.search);
}

export function readCodeAnswer(
  address: string,
  isCallback: IsCallback,
  needsState: boolean,
): OAuthCodeResult | undefined {
  const url = URL.parse(address);
  if (!url || !isCallback(url)) return undefined;
  const [code, state, error] = ['code', 'state', 'error'].map((name) => url.searchParams.get(name));
  if (error) return failure(url.searchParams.get('error_description') || error);
  if (!code || (needsState && !state)) return undefined;
  return { success: true, code, ...(state && { state }) };
}
