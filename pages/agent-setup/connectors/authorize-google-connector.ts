import type { McpMarketItem } from '#contract/records/connector.ts';
import type { GoogleApi } from '#contract/records/google-token.ts';
import { t } from '#pages/base/translate.ts';
import { mcpApi } from '#pages/core/api/connectors.ts';
import { googleApiOf, hasGoogleAccess, saveGoogleToken } from '#pages/core/google-tokens.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { mcpActions, McpTab } from '#pages/core/store/slices/mcp-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { changeConnectors, readConnectors } from './change-connectors.ts';

/** Has the user let the connector into their Google account, unless they have, and adds it, unless it is there. */
export async function authorizeGoogleConnector(connector: Pick<McpMarketItem, 'server_name' | 'type'>, name: string) {
  const api = googleApiOf(connector);
  if (!api || !(await obtainAccess(api, name))) return;

  const { server_name } = connector;
  const isAdded = appStore.getState().mcp.mcpAddedServers.some(({ base_info }) => googleApiOf(base_info) === api);
  const add = () => mcpApi.addOrEditServer({ server_name });
  if (!isAdded && !(await changeConnectors(add, t('add_mcp_failed')))) return;
  toast.success(t('google_authorized', name));
  appStore.dispatch(mcpActions.setMcpActiveTab(McpTab.Added));
  await readConnectors();
}

async function obtainAccess(api: GoogleApi, name: string): Promise<boolean> {
  if (hasGoogleAccess(appStore.getState().user.userExtraInfo?.google_auth_json, api)) return true;
  const answer = await desktopAPI.googleApiOAuth({ api });
  if (answer.success && (await saveGoogleToken(api, answer.token))) return true;
  if (answer.error !== 'cancelled') toast.error(t('google_authorize_failed', name));
  return false;
}
