// The service keeps the token of this connector inside the headers of its requests; the user types the bare token.

export const NOTION_HEADERS = 'OPENAPI_MCP_HEADERS';

export const packNotionToken = (token: string): string =>
  JSON.stringify({ Authorization: `Bearer ${token}`, 'Notion-Version': '2022-06-28' });

/** What cannot be read as such headers is shown as it is. */
export function unpackNotionToken(stored: string): string {
  try {
    const { Authorization: authorization } = JSON.parse(stored) as { Authorization?: string };
    return /Bearer\s+(.+)/.exec(authorization ?? '')?.[1] ?? stored;
  } catch {
    return stored;
  }
}
