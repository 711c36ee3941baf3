import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { QUIETLY } from '#pages/core/api/quietly.ts';
import { RequestError } from '#pages/core/api/request-error.ts';
import { supabaseApi } from '#pages/core/api/supabase.ts';
import { networkOrTime } from '#pages/core/network-or-time.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { changeUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { connectSupabase } from './connect-supabase.ts';
import { reasonOf } from './reason-of.ts';
import { dropGrant, grantOf, replaceGrant, type SupabaseGrant, toGrant } from './supabase-entries.ts';

/** A token must outlast the request that it is for. */
const MARGIN_MS = 30_000;
const TRIES = 3;

const isFresh = ({ access_token_expires_at: end }: SupabaseGrant) => end > Date.now() + MARGIN_MS;

/** The database projects as this page knows them. */
export const knownEntries = (): readonly SupabaseConfigEntry[] =>
  appStore.getState().user.userExtraInfo?.supabase_config_list ?? [];

/** The entries with fresh tokens for an organization; nothing if the provider takes its old ones no more. */
export async function renewGrant(entries: SupabaseConfigEntry[], organizationId: string) {
  const grant = grantOf(entries, organizationId);
  if (!grant) return undefined;
  if (isFresh(grant)) return { entries, grant };
  // Some entries came without a way to renew their token.
  const renewed = grant.refresh_token ? await refresh(grant.refresh_token) : undefined;
  return renewed && { entries: replaceGrant(entries, grant, renewed), grant: renewed };
}

export const isUnreachable = (error: unknown): boolean => error instanceof RequestError && !error.response;

/** Nothing when it is refused; without a network it fails. */
async function refresh(refresh_token: string): Promise<SupabaseGrant | undefined> {
  for (let tries = 1; ; tries += 1) {
    try {
      const answer = await supabaseApi.refreshSupabaseToken({ refresh_token }, QUIETLY);
      if (!isAccepted(answer) || !answer.access_token) return undefined;
      const { expires_in = 3600 } = answer;
      return toGrant({ ...answer, expires_in, refresh_token: answer.refresh_token || refresh_token });
    } catch (error) {
      if (!isUnreachable(error) || tries === TRIES) throw error;
    }
    await networkOrTime(1000 * tries + Math.random() * 1000);
  }
}

/** A token that works for an organization. If the user has to sign in for it, they do; nothing if they don't. */
export async function getValidAccessToken(organizationId: string): Promise<string | undefined> {
  const known = grantOf(knownEntries(), organizationId);
  if (known && isFresh(known)) return known.access_token;

  const name = knownEntries().find((entry) => entry.organization_id === organizationId)?.organization_name;
  const outcome: { token?: string; isRefused?: boolean; failure?: unknown } = {};
  // Another page may have renewed it: here the entries are as the service has them.
  const renew = async (entries: SupabaseConfigEntry[] = []) => {
    const renewed = await renewGrant(entries, organizationId);
    outcome.token = renewed?.grant.access_token;
    outcome.isRefused = !renewed;
    const refused = grantOf(entries, organizationId);
    return renewed?.entries ?? (refused ? dropGrant(entries, refused) : entries);
  };
  await changeUserExtraInfo('supabase_config_list', renew, (reason) => {
    outcome.failure = reason;
  });
  if (outcome.token) return outcome.token;
  if (!outcome.isRefused) {
    toast.error(reasonOf(outcome.failure));
    return undefined;
  }
  toast.warning(t('org_token_refresh_failed', name ?? organizationId));
  return (await connectSupabase()) ? grantOf(knownEntries(), organizationId)?.access_token : undefined;
}
