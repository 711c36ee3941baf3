import type { GoogleApi, GoogleTokenInfo } from '../records/google-token.ts';
import type { StoredUser } from '../records/settings.ts';
import type { Outcome } from './outcome.ts';
import { event, operation } from './table.ts';

export type GoogleOAuthResult = Outcome<{ idToken: string }>;
export type GoogleTokenResult = Outcome<{ token: GoogleTokenInfo }>;
export type OAuthCodeResult = Outcome<{ code: string; state?: string }>;
export type AuthStatus = { isLoggedIn: boolean; user?: StoredUser };

/** An error of `onAuthCallbackError` beside those of the service: the disk may be full. */
export const SIGN_IN_NOT_SAVED = 'sign-in-not-saved';

export const authBridge = {
  googleOAuth: operation<() => GoogleOAuthResult>('auth:google'),
  /** Lets a connector into one of Google's services; silently only if Google doesn't need to see the user for it. */
  googleApiOAuth: operation<(params: { api: GoogleApi; isSilent?: boolean }) => GoogleTokenResult>('auth:google-api'),
  supabaseOAuth: operation<(params: { authUrl: string; redirectUri?: string }) => OAuthCodeResult>('auth:supabase'),
  mcpOAuth: operation<(params: { authUrl: string; callbackUrlPrefix: string }) => OAuthCodeResult>('auth:mcp'),
  checkAuthStatus: operation<() => AuthStatus>('auth:check-status'),
  logout: operation<() => Outcome>('auth:logout'),
  navigateToLogin: operation<(source: string) => Outcome>('auth:navigate-to-login'),
  loginComplete: operation<(user?: StoredUser & { token?: string }) => Outcome>('auth:login-complete'),

  /** The sign-in in the browser has succeeded; the main window comes up when it has something to show. */
  onSigningIn: event('auth:signing-in'),
  onAuthCallbackSuccess: event('auth:callback-success'),
  onAuthCallbackError: event<{ error: string }>('auth:callback-error'),
  onLoggedOut: event('auth:logged-out'),
};
