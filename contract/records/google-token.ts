/** The services of Google that connectors work with. */
export type GoogleApi = 'drive' | 'gmail' | 'calendar';

/** What lets a connector into one of them, as the user's settings keep it. */
export interface GoogleTokenInfo {
  access_token: string;
  token_type: string;
  scope: string;
  /** Seconds, as Google gave them. */
  expires_in: number;
  /** The same as a time, in milliseconds. */
  expires_at: number;
}
