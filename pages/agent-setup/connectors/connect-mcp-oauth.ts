import { t } from '#pages/base/translate.ts';
import { done } from '#pages/core/api/done.ts';
import { mcpApi } from '#pages/core/api/connectors.ts';
import { reportMetric } from '#pages/core/api/metrics.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { toast } from '#pages/core/toast.ts';
import { changeConnectors, readConnectors } from './change-connectors.ts';

/** "cancelled": the user has closed the sign-in window, and everything is as it was. */
type Connection = 'connected' | 'cancelled' | 'failed';

/**
 * Connects the service with a server that the user has added, and has them sign in at the server's page where it wants
 * that. The user hears how it ends.
 */
export async function connectMcpOauth(server_id: number): Promise<Connection> {
  toast.loading(t('handling_mcp_oauth'));
  const callbackUrl = `${serviceSettings().siteOrigin}/oauthCallback`;
  const asking = mcpApi.oauthAuthorization({ server_id, callback_url: callbackUrl });
  const asked = await done(asking, 'mcp_oauth_address_failed');
  if (!asked) {
    report('error', 'hook');
    await readConnectors();
    return 'failed';
  }
  if (asked.need_oauth) return signIn(server_id, asked.auth_url ?? '', callbackUrl);
  toast.success(t('mcp_oauth_success'));
  await readConnectors();
  return 'connected';
}

async function signIn(server_id: number, authUrl: string, callbackUrlPrefix: string): Promise<Connection> {
  const answer = await desktopAPI.mcpOAuth({ authUrl, callbackUrlPrefix });
  toast.clear();
  if (answer.error === 'cancelled') return 'cancelled';
  const state = URL.parse(authUrl)?.searchParams.get('state');
  if (!answer.success || (state && answer.state !== state)) {
    toast.error(t('mcp_oauth_failed'));
    report('error', 'desktop_window');
    return 'failed';
  }
  const finish = () => mcpApi.oauthCallback({ server_id, code: answer.code, state: answer.state });
  const isConnected = (await changeConnectors(finish, t('mcp_oauth_callback_failed'))) !== undefined;
  if (isConnected) toast.success(t('mcp_oauth_success'));
  report(isConnected ? 'success' : 'error', 'desktop_window');
  return isConnected ? 'connected' : 'failed';
}

function report(type: 'success' | 'error', flow: 'desktop_window' | 'hook'): void {
  reportMetric({ name: 'mcp_oauth', tags: { type, flow } }).catch(() => {});
}
