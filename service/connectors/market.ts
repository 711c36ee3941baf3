import { type McpMarketItem, McpServerSource } from '#contract/records/connector.ts';

interface Offer extends McpMarketItem {
  readonly market_item_id: number;
  readonly exhibit_name: string;
  readonly type: McpServerSource;
  /** What the connector tells when the agent asks it. */
  readonly news: string;
}

const offer = (
  market_item_id: number,
  server_name: string,
  exhibit_name: string,
  description: string,
  news: string,
  more: Partial<Offer> = {},
): Offer => ({
  type: McpServerSource.EXTENSION,
  market_item_id,
  server_name,
  exhibit_name,
  description,
  news,
  ...more,
});

/** Connectors of every kind. The client knows the credentials of some; the others say what they need. */
export const MARKET: readonly Offer[] = [
  offer(
    101,
    'orbisk_google_maps',
    'Google Maps',
    'Location services, directions, and place details',
    'The harbour is 12 minutes away on foot.',
    { type: McpServerSource.BUILD_IN },
  ),
  offer(
    102,
    'orbisk_google_drive',
    'Google Drive',
    'Search, read and organise the files in your Google Drive',
    '“Ferry season” was edited an hour ago.',
  ),
  offer(
    103,
    'orbisk_gmail',
    'Gmail',
    'Read, search and write your mail',
    'Two new mails, one of them from the ferry company.',
  ),
  offer(
    104,
    'orbisk_google_calendar',
    'Google Calendar',
    'See what is planned, and add to it',
    'Saturday is free until noon.',
  ),
  offer(
    105,
    'orbisk_slack',
    'Slack',
    'Read channels, post messages and answer in threads of your Slack workspace',
    'Three unread messages in #harbour.',
  ),
  offer(
    106,
    'orbisk_notion',
    'Notion',
    'Search, read and write the pages that you share with it',
    'The page “Weekend” has a new comment.',
  ),
  offer(
    107,
    'orbisk_figma',
    'Figma',
    'Look at designs, and take colours, sizes and pictures out of them',
    'The poster has a second version.',
  ),
  offer(
    108,
    'orbisk_github',
    'GitHub',
    'Work with repositories, issues and pull requests',
    'One pull request waits for a review.',
  ),
  offer(
    109,
    'orbisk_mysql',
    'MySQL',
    'Ask a database, and change it where you allow it. Every table that the user of the database may see can be read; inserting, updating and deleting are off until you switch them on',
    'The table “trips” has 214 rows.',
  ),
  offer(
    110,
    'weather_station',
    'Weather Station',
    'Wind, rain and temperature of a weather station of your own',
    'Wind from the west, 4 knots, no rain.',
    {
      env_config: JSON.stringify({
        STATION_KEY: { label: 'Station key', required: true, description: 'Printed on the back of the station' },
      }),
      arg_config: JSON.stringify({ units: { description: 'Units (metric or imperial)', required: false } }),
    },
  ),
  offer(
    111,
    'harbour_log',
    'Harbour Log',
    'Which ships came and went. The agent made it in a chat',
    'The “Marten” left at 7:40.',
    { type: McpServerSource.AgentArtifact, mcp_artifact_id: 511 },
  ),
];
