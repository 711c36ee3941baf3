import { type McpAddedServer, McpConnectionStatus, McpServerSource } from '#contract/records/connector.ts';
import type { UserExtraInfo } from '#contract/records/user.ts';
import { googleApiOf, hasGoogleAccess } from '#pages/core/google-tokens.ts';

/** "unfinished": its sign-in was left half-way. */
type ConnectorState = 'ready' | 'verifying' | 'failed' | 'unfinished';

/** Whether Google no longer lets the connector in. Nobody knows before the user's settings are there. */
export function isShutOut(connector: McpAddedServer['base_info'], settings: UserExtraInfo | null): boolean {
  const api = googleApiOf(connector);
  return api !== undefined && settings !== null && !hasGoogleAccess(settings.google_auth_json, api);
}

/** Whether the agent can use an added connector. */
export function connectorState(server: McpAddedServer, settings: UserExtraInfo | null): ConnectorState {
  const { status, base_info: info } = server;
  if (status === McpConnectionStatus.Verifying) return 'verifying';
  const hasFailed = status === McpConnectionStatus.VALIDATION_FAILED || status === McpConnectionStatus.DISCONNECTED;
  if (hasFailed || isShutOut(info, settings)) return 'failed';
  const isOwn = info.type === McpServerSource.UserCustomized;
  return isOwn && status !== McpConnectionStatus.CONNECTED ? 'unfinished' : 'ready';
}
