import { isChinaEdition } from '#pages/core/platform.ts';

/** A connector that everybody has without adding it. */
export interface PresetMcpServer {
  /** Its server name. */
  readonly key: string;
  readonly text: string;
  readonly desc: string;
}

export const ORBISK_MCP_KEY = 'orbisk_orbisk';

const ALL: readonly PresetMcpServer[] = [
  {
    key: 'orbisk_google_maps',
    text: 'Google Maps',
    desc: 'Location services, directions, and place details',
  },
  {
    key: ORBISK_MCP_KEY,
    text: 'Orbisk',
    desc: 'Official Orbisk Model Context Protocol (MCP) server that enables interaction with powerful Text to Speech, image generation and video generation APIs.',
  },
];

export const presetMcpServers = (): readonly PresetMcpServer[] =>
  isChinaEdition() ? ALL.filter(({ key }) => key === ORBISK_MCP_KEY) : ALL;
