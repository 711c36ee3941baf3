import { t } from '#pages/base/translate.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { QUIETLY } from '#pages/core/api/quietly.ts';
import { supabaseApi } from '#pages/core/api/supabase.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { changeUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { mergeAccount } from './supabase-entries.ts';
import { isUnreachable, knownEntries, renewGrant } from './supabase-grants.ts';

const PAUSE_MS = 300_000;

/** The syncs so far, one after the other. */
let syncs = Promise.resolve();
let lastSyncTime = 0;
/** What was there when the user went to the provider's dashboard, until something new has come of it. */
let knownBefore: readonly string[] | undefined;

const knownKeys = () =>
  knownEntries().map(({ organization_id: organization, project_id: id = '' }) => `${organization}/${id}`);

/** Opens the provider's dashboard in the browser. What the user makes there is in the list when they come back. */
export function openDashboard(path: string): void {
  knownBefore = knownKeys();
  openUrl(`${serviceSettings().supabaseDashboardOrigin}/dashboard/${path}`);
}

/** Reads anew what the provider has of the user's account, unless that was done a moment ago. */
export function autoSync(): Promise<void> {
  // One that is under way may have missed what the user has just made in the dashboard.
  syncs = syncs.then(syncIfDue);
  return syncs;
}

async function syncIfDue(): Promise<void> {
  const isDue = knownBefore ?? Date.now() - lastSyncTime >= PAUSE_MS;
  if (!isDue || knownEntries().length === 0) return;
  await syncSupabaseData();
  if (!knownBefore || knownKeys().every((key) => knownBefore?.includes(key))) return;
  knownBefore = undefined;
  toast.success(t('supabase_data_synced'));
}

/** What can't be read stays as it is known. */
async function syncSupabaseData(): Promise<void> {
  await changeUserExtraInfo('supabase_config_list', async (stored = []) => {
    let entries = stored;
    const read = new Set<string>();
    for (const { organization_id: organization } of stored) {
      try {
        const renewed = await renewGrant(entries, organization);
        if (!renewed || read.has(renewed.grant.access_token)) continue;
        const { grant } = renewed;
        read.add(grant.access_token);
        entries = renewed.entries;
        const answer = await supabaseApi.fetchSupabaseSyncData({ access_token: grant.access_token }, QUIETLY);
        if (!isAccepted(answer) || !answer.data) continue;
        entries = mergeAccount(entries, answer.data, grant);
        lastSyncTime = Date.now();
      } catch (error) {
        console.error('Failed to read an account at Supabase:', (error as Error).message);
        if (isUnreachable(error)) break;
      }
    }
    return entries;
  });
}
