import { t } from '#pages/base/translate.ts';
import { mcpApi } from '#pages/core/api/connectors.ts';
import { toast } from '#pages/core/toast.ts';
import { changeConnectors } from '../change-connectors.ts';
import type { SelectedMcp } from './connector-requests.ts';
import { NOTION_HEADERS, packNotionToken, unpackNotionToken } from './notion-header.ts';

type Credentials = Readonly<Record<string, string>>;
/** Where nobody has typed, the form has no value. */
type TypedCredentials = Readonly<Record<string, string | undefined>>;

/** What the form of a connector holds. */
export interface ConnectorValues {
  readonly exhibit_name?: string;
  readonly description?: string;
  readonly env?: TypedCredentials;
  readonly args?: TypedCredentials;
}

export function connectorValues(connector: SelectedMcp): ConnectorValues {
  if ('base_info' in connector) {
    return { env: mapNotionToken(connector.user_envs, unpackNotionToken), args: connector.user_args };
  }
  return { exhibit_name: connector.exhibit_name, description: connector.description };
}

function mapNotionToken(credentials: Credentials = {}, map: (token: string) => string): Credentials {
  const token = credentials[NOTION_HEADERS];
  return token === undefined ? credentials : { ...credentials, [NOTION_HEADERS]: map(token) };
}

/** What is pasted often brings a blank along; in a password it may belong there. */
const trimTokens = (typed: TypedCredentials = {}): Credentials =>
  Object.fromEntries(
    Object.entries(typed).flatMap(([name, value]) =>
      value === undefined ? [] : [[name, /pass|pwd/i.test(name) ? value : value.trim()]],
    ),
  );

/** Adds the connector, or changes its credentials. The answer tells whether the service took them. */
export async function saveConnector(connector: SelectedMcp, values: ConnectorValues): Promise<boolean> {
  const info = 'base_info' in connector ? connector.base_info : connector;
  const { server_name = '', exhibit_name: name = server_name, type } = info;
  const { env, args, ...description } = values;
  const request = {
    server_name,
    server_id: 'base_info' in connector ? (connector.base_info.server_id ?? connector.server_id) : undefined,
    user_env_configs: mapNotionToken(trimTokens(env), packNotionToken),
    user_arg_configs: trimTokens(args),
    mcp_artifact_id: connector.mcp_artifact_id,
    market_item_id: connector.market_item_id,
    ...description,
    mcp_server_type: type,
  };
  const answer = await changeConnectors(() => mcpApi.addOrEditServer(request), t('save_mcp_failed'));
  if (answer) toast.success(t('save_mcp_success', name));
  return answer !== undefined;
}
