import type { DatabaseSync } from 'node:sqlite';
import { type McpAddedServer, McpConnectionStatus } from '#contract/records/connector.ts';
import type { Expert, ExpertElementStatus, ExpertMcpConfig } from '#contract/records/expert.ts';
import type { UserExtraInfo } from '#contract/records/user.ts';
import type { Cloud } from '../server/cloud.ts';
import type { ExpertSetup } from '../store/expert-store.ts';
import { RecordStore } from '../store/record-store.ts';

/** Connectors that every account has without adding them. */
const PRESET_CONNECTORS = ['orbisk_google_maps', 'orbisk_orbisk'];

/** Whether what an expert works with is there for this account: connectors, a database and values of its variables. */
export function checkNeeds(expert: Expert, { connectors, database, experts }: Cloud): ExpertElementStatus {
  const wanted = connectorsOf(expert);
  const added = connectors.added();
  const values = experts.values(expert.id);
  return {
    mcp_config_statuses: wanted.map((config) => checkConnector(config, findConnector(config, added))),
    supabase_statuses: expert.need_supabase ? { status_code: databaseStatus(database) } : undefined,
    env_statuses: expert.envs?.map((name) => ({
      name,
      status_code: values[name] ? 'success' : 'not_configured',
      prefill_info: JSON.stringify(values[name] ? { [name]: values[name] } : {}),
    })),
  };
}

/** Its own and those of its sub-agents, each once. */
export function connectorsOf({ mcp_custom_configs: own = [], sub_agents = [] }: Expert): ExpertMcpConfig[] {
  const all = [...own, ...sub_agents.flatMap(({ expert_mcp_custom_configs: configs }) => configs ?? [])];
  return [...new Map(all.map((config) => [config.name, config])).values()];
}

const findConnector = ({ name }: ExpertMcpConfig, added: readonly McpAddedServer[]) =>
  added.find(({ base_info: { server_name } }) => server_name === name);

function checkConnector({ name, type }: ExpertMcpConfig, connector: McpAddedServer | undefined) {
  const { exhibit_name } = connector?.base_info ?? {};
  const isThere = connector?.status === McpConnectionStatus.CONNECTED || PRESET_CONNECTORS.includes(name);
  const isLost = connector?.status === McpConnectionStatus.DISCONNECTED;
  return {
    name,
    status_code: isThere ? 'success' : isLost ? 'disconnected' : 'not_configured',
    status_message: isLost ? `${exhibit_name ?? name} cannot be reached. Connect it again.` : undefined,
    prefill_info: JSON.stringify({ name, type, exhibit_name }),
  };
}

/** Users of the expert need to know where its connectors are. */
export function describeConnectors(setup: ExpertSetup, { connectors }: Cloud): ExpertSetup {
  const added = connectors.added();
  const describe = (config: ExpertMcpConfig) => {
    const { base_url: url, type } = findConnector(config, added)?.base_info ?? {};
    return { url, type, ...config };
  };
  const { mcp_custom_configs: own, sub_agents } = setup;
  return {
    ...setup,
    ...(own && { mcp_custom_configs: own.map(describe) }),
    ...(sub_agents && {
      sub_agents: sub_agents.map((subAgent) => ({
        ...subAgent,
        expert_mcp_custom_configs: subAgent.expert_mcp_custom_configs?.map(describe),
      })),
    }),
  };
}

/** Each chat chooses its own project, so there is none before the first message. */
function databaseStatus(database: DatabaseSync): string {
  const [settings] = new RecordStore<{ user_extra: UserExtraInfo }>(database, 'user_extra').all();
  const projects = settings?.user_extra.supabase_config_list ?? [];
  const isExpired = projects.some(({ access_token_expires_at: end = Infinity }) => end < Date.now());
  return isExpired ? 'unauthorized' : 'not_configured';
}
