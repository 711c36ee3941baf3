import { z } from 'zod/mini';
import type { TextKey } from '#pages/base/translate.ts';
import { t } from '#pages/base/translate.ts';
import type { SelectedMcp } from './connector-requests.ts';

/** One thing that a connector wants to know. */
export interface CredentialField {
  readonly name: string;
  readonly text: string;
  readonly isRequired: boolean;
}

/** The service keeps them apart: as environment variables of the connector's program, and as its arguments. */
export interface CredentialFields {
  readonly env: readonly CredentialField[];
  readonly args: readonly CredentialField[];
}

type Known = readonly [name: string, text: TextKey, presence?: 'optional'];

/** What the built-in connectors want to know. */
const CONNECTOR_CREDENTIAL_FIELDS: Readonly<Record<string, { readonly [Kind in 'env' | 'args']?: readonly Known[] }>> =
  {
    orbisk_figma: { args: [['figma-api-key', 'credential_figma_key']] },
    orbisk_slack: {
      env: [
        ['SLACK_BOT_TOKEN', 'credential_slack_token'],
        ['SLACK_TEAM_ID', 'credential_slack_team'],
        ['SLACK_CHANNEL_IDS', 'credential_slack_channels', 'optional'],
      ],
    },
    orbisk_notion: { env: [['OPENAPI_MCP_HEADERS', 'credential_notion_token']] },
    orbisk_github: { env: [['GITHUB_PERSONAL_ACCESS_TOKEN', 'credential_github_token']] },
    orbisk_gitlab: {
      env: [
        ['GITLAB_PERSONAL_ACCESS_TOKEN', 'credential_gitlab_token'],
        ['GITLAB_API_URL', 'credential_gitlab_url', 'optional'],
      ],
    },
    orbisk_mysql: {
      env: [
        ['MYSQL_HOST', 'credential_mysql_host'],
        ['MYSQL_PORT', 'credential_mysql_port'],
        ['MYSQL_USER', 'credential_mysql_user'],
        ['MYSQL_PASS', 'credential_mysql_password'],
        ['MYSQL_DB', 'credential_mysql_database'],
        ['ALLOW_INSERT_OPERATION', 'credential_mysql_insert', 'optional'],
        ['ALLOW_UPDATE_OPERATION', 'credential_mysql_update', 'optional'],
        ['ALLOW_DELETE_OPERATION', 'credential_mysql_delete', 'optional'],
      ],
    },
  };

const CONNECTORS_WITHOUT_SETTINGS = [
  'orbisk_google_maps',
  'orbisk_orbisk',
  'orbisk_google_drive',
  'orbisk_gmail',
  'orbisk_google_calendar',
];

/** What the form of a connector asks for; nothing for those that have no form. */
export function credentialFields(connector: SelectedMcp): CredentialFields | undefined {
  const info = 'base_info' in connector ? connector.base_info : connector;
  const serverName = info.server_name ?? '';
  if (CONNECTORS_WITHOUT_SETTINGS.includes(serverName)) return undefined;
  if (Object.hasOwn(CONNECTOR_CREDENTIAL_FIELDS, serverName)) {
    const { env = [], args = [] } = CONNECTOR_CREDENTIAL_FIELDS[serverName] ?? {};
    return { env: env.map(readKnown), args: args.map(readKnown) };
  }
  if ('base_info' in connector) {
    return { env: namesOf(connector.user_envs), args: namesOf(connector.user_args) };
  }
  return { env: readDefinitions(connector.env_config), args: readDefinitions(connector.arg_config) };
}

const readKnown = ([name, text, presence]: Known): CredentialField => ({
  name,
  text: t(text),
  isRequired: presence === undefined,
});

/** An added connector doesn't say what it asked for, only what it was told. */
const namesOf = (values: Readonly<Record<string, string>> = {}): CredentialField[] =>
  Object.keys(values).map((name) => ({ name, text: name, isRequired: false }));

const definition = z.object({
  label: z.catch(z.optional(z.string()), undefined),
  description: z.catch(z.optional(z.string()), undefined),
  required: z.catch(z.optional(z.boolean()), undefined),
});
const definitions = z.record(z.string(), z.catch(definition, {}));

/** They were written by whoever made the connector, which may have been the agent. */
function readDefinitions(json: string | undefined): CredentialField[] {
  const { data = {} } = definitions.safeParse(parse(json || '{}'));
  return Object.entries(data).map(([name, { label, description, required }]) => ({
    name,
    text: label || description || name,
    isRequired: required ?? false,
  }));
}

function parse(json: string): unknown {
  try {
    return JSON.parse(json);
  } catch {
    return undefined;
  }
}
