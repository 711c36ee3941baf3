import { t } from '#pages/base/translate.ts';
import { accepted } from '#pages/core/api/agent-operation.ts';
import { mcpApi } from '#pages/core/api/connectors.ts';
import { done } from '#pages/core/api/done.ts';
import { QUIETLY } from '#pages/core/api/quietly.ts';
import { changeConnectors } from '../change-connectors.ts';

/** The ids of what the user has added, and of what their team shares, if they work in one. */
interface KnownServers {
  readonly added: readonly number[];
  readonly shared?: readonly number[];
}

/** A server that a form has added. */
export interface AddedServer {
  readonly id: number;
  /** All that were tried for it. */
  readonly addresses: readonly string[];
  /** What was there before it. */
  readonly before: KnownServers;
}

export async function listServers(isTeamUser: boolean): Promise<KnownServers> {
  const [{ servers: added = [] }, team] = await Promise.all([
    mcpApi.listAddedServer(undefined, QUIETLY).then(accepted),
    isTeamUser ? mcpApi.listAddTeamMcp(undefined, QUIETLY).then(accepted) : undefined,
  ]);
  const shared = team && (team.servers ?? []).map((one) => one.mcp_workspace_id);
  return { added: added.map((one) => one.server_id), shared };
}

/** Removes it, for the team as well; but nothing that was there before. */
export async function takeServerBack({ id, addresses, before }: AddedServer): Promise<void> {
  const failure = 'delete_mcp_failed';
  if (!before.added.includes(id)) await changeConnectors(() => mcpApi.removeServer({ server_id: id }), t(failure));
  if (!before.shared) return;
  const { servers = [] } = (await done(mcpApi.listAddTeamMcp(), failure)) ?? {};
  for (const { mcp_workspace_id, base_info: info } of servers) {
    if (!addresses.includes(info.base_url ?? '') || before.shared.includes(mcp_workspace_id)) continue;
    await changeConnectors(() => mcpApi.removeTeamMcp({ mcp_workspace_id }), t(failure));
  }
}
