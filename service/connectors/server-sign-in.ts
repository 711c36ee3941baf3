import { randomUUID } from 'node:crypto';
import type { OAuthClientProvider, OAuthDiscoveryState } from '@modelcontextprotocol/sdk/client/auth.js';
import type { OAuthClientInformationMixed, OAuthTokens } from '@modelcontextprotocol/sdk/shared/auth.js';

/** What is known of a sign-in at an MCP server, from its first step on. */
export interface StoredSignIn {
  /** Where the server sends the user afterwards. */
  readonly callbackUrl: string;
  readonly state?: string;
  readonly client?: OAuthClientInformationMixed;
  readonly verifier?: string;
  readonly discovery?: OAuthDiscoveryState;
  readonly tokens?: OAuthTokens;
}

/** The service's side of a sign-in at an MCP server; the user does theirs at `address`. */
export class ServerSignIn implements OAuthClientProvider {
  /** The page on which the user has to sign in, if there is one. */
  address: string | undefined;
  #stored: StoredSignIn;
  readonly #keep: (stored: StoredSignIn) => void;

  constructor(stored: StoredSignIn, keep: (stored: StoredSignIn) => void) {
    this.#stored = stored;
    this.#keep = keep;
  }

  get redirectUrl() {
    return this.#stored.callbackUrl;
  }
  get clientMetadata() {
    const redirect_uris = [this.#stored.callbackUrl];
    return { client_name: 'Orbisk Agent', redirect_uris, token_endpoint_auth_method: 'none' };
  }

  state() {
    const state = randomUUID();
    this.#save({ state });
    return state;
  }
  redirectToAuthorization(address: URL) {
    this.address = address.href;
  }

  clientInformation = () => this.#stored.client;
  saveClientInformation = (client: OAuthClientInformationMixed) => this.#save({ client });
  codeVerifier = () => this.#stored.verifier ?? '';
  saveCodeVerifier = (verifier: string) => this.#save({ verifier });
  discoveryState = () => this.#stored.discovery;
  saveDiscoveryState = (discovery: OAuthDiscoveryState) => this.#save({ discovery });
  tokens = () => this.#stored.tokens;
  saveTokens = (tokens: OAuthTokens) => this.#save({ tokens });

  #save(change: Partial<StoredSignIn>) {
    this.#stored = { ...this.#stored, ...change };
    this.#keep(this.#stored);
  }
}
