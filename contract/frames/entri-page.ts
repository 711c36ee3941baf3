/** What the page of Entri's dialog is told in the fragment of its address, which reaches no server and no log. */
export interface EntriPageRequest {
  /** The address of Entri's script. */
  readonly script: string;
  readonly applicationId: string;
  readonly token: string;
  readonly userId: string;
  readonly prefilledDomain: string;
  readonly dnsRecords: readonly EntriRecord[];
}

/** What is to stand at the domain's registrar. */
interface EntriRecord {
  readonly type: 'A' | 'CNAME';
  readonly host: string;
  readonly value: string;
  /** Seconds. */
  readonly ttl: number;
}

/** What it tells the page around it. */
export type EntriPageMessage =
  | { readonly type: 'entri:shown' }
  | { readonly type: 'entri:failed' }
  | { readonly type: 'entri:closed'; readonly success: boolean; readonly domain: string | null };
