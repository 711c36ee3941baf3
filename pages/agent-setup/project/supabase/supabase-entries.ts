import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import type { SupabaseOrganization, SupabaseProject } from '#pages/core/api/supabase.ts';

type Entries = readonly SupabaseConfigEntry[];

/** What the user has allowed with one sign-in. All entries that came with it share its tokens. */
export type SupabaseGrant = Required<
  Pick<SupabaseConfigEntry, 'access_token' | 'access_token_expires_at' | 'refresh_token'>
>;

interface Tokens {
  readonly access_token?: string;
  readonly refresh_token?: string;
  /** Seconds. */
  readonly expires_in?: number;
}

export const toGrant = ({ access_token = '', refresh_token = '', expires_in = 0 }: Tokens): SupabaseGrant => ({
  access_token,
  refresh_token,
  access_token_expires_at: Date.now() + expires_in * 1000,
});

/** What a grant shows of the user's account. */
export interface AccountListing {
  readonly organizations?: readonly SupabaseOrganization[];
  readonly projects?: readonly SupabaseProject[];
}

/** An entry for each project, and for each organization without any. */
export function supabaseEntries({ organizations = [], projects = [] }: AccountListing, grant: SupabaseGrant): Entries {
  const nameOf = (organization: string) => organizations.find(({ id }) => id === organization)?.name;
  const empty = organizations.filter(({ id }) => !projects.some((project) => project.organization_id === id));
  return [
    ...projects.map((project) => ({
      ...grant,
      organization_id: project.organization_id,
      organization_name: nameOf(project.organization_id),
      project_id: project.id,
      project_name: project.name,
      supabase_url: project.supabase_url,
      supabase_anon_key: project.supabase_anon_key ?? project.anon_key,
      region: project.region,
      status: project.status,
    })),
    ...empty.map(({ id, name }) => ({ ...grant, organization_id: id, organization_name: name })),
  ];
}

/** The account as it is now takes the place of what was known of it; entries of other sign-ins stay. */
export function mergeAccount(entries: Entries, account: AccountListing, grant: SupabaseGrant): SupabaseConfigEntry[] {
  const now = supabaseEntries(account, grant);
  const others = dropGrant(entries, grant);
  return [...others.filter((other) => now.every((entry) => entry.organization_id !== other.organization_id)), ...now];
}

/** The grant that covers an organization: of several the one that can be renewed, and that lasts longest. */
export function grantOf(entries: Entries, organizationId: string): SupabaseGrant | undefined {
  return entries
    .filter((entry) => entry.organization_id === organizationId && entry.access_token)
    .map(({ access_token = '', access_token_expires_at = 0, refresh_token = '' }) => ({
      access_token,
      access_token_expires_at,
      refresh_token,
    }))
    .toSorted(
      (one, other) =>
        Number(Boolean(other.refresh_token)) - Number(Boolean(one.refresh_token)) ||
        other.access_token_expires_at - one.access_token_expires_at,
    )[0];
}

const isOf =
  ({ access_token }: SupabaseGrant) =>
  (entry: SupabaseConfigEntry) =>
    entry.access_token === access_token;

/** A refresh token works once, so whatever came with it needs the new tokens. */
export const replaceGrant = (entries: Entries, before: SupabaseGrant, now: SupabaseGrant): SupabaseConfigEntry[] =>
  entries.map((entry) => (isOf(before)(entry) ? { ...entry, ...now } : entry));

export const dropGrant = (entries: Entries, grant: SupabaseGrant): SupabaseConfigEntry[] =>
  entries.filter((entry) => !isOf(grant)(entry));
