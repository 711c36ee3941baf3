import type { DatabaseSync } from 'node:sqlite';
import type { Expert, ExpertElementStatus } from '#contract/records/expert.ts';
import type { UserExtraInfo } from '#contract/records/user.ts';
import { RecordStore } from '../store/record-store.ts';

/** Connectors that every account has without adding them. */
const PRESET_CONNECTORS = ['orbisk_google_maps', 'orbisk_orbisk'];

/** Whether what an expert works with is there for this account: connectors, a database and values of its variables. */
export function checkNeeds(
  expert: Expert,
  values: Readonly<Record<string, string>>,
  database: DatabaseSync,
): ExpertElementStatus {
  const connectors = expert.mcp_custom_configs_complete_set ?? expert.mcp_custom_configs ?? [];
  return {
    mcp_config_statuses: connectors.map(({ name, type }) => ({
      name,
      status_code: PRESET_CONNECTORS.includes(name) ? 'success' : 'not_configured',
      prefill_info: JSON.stringify({ name, type }),
    })),
    supabase_statuses: expert.need_supabase ? { status_code: databaseStatus(database) } : undefined,
    env_statuses: expert.envs?.map((name) => ({
      name,
      status_code: values[name] ? 'success' : 'not_configured',
      prefill_info: JSON.stringify(values[name] ? { [name]: values[name] } : {}),
    })),
  };
}

/** Each chat chooses its own project, so there is none before the first message. */
function databaseStatus(database: DatabaseSync): string {
  const [settings] = new RecordStore<{ user_extra: UserExtraInfo }>(database, 'user_extra').all();
  const projects = settings?.user_extra.supabase_config_list ?? [];
  const isExpired = projects.some(({ access_token_expires_at: end = Infinity }) => end < Date.now());
  return isExpired ? 'unauthorized' : 'not_configured';
}
