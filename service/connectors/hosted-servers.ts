import { McpServer } from '@modelcontextprotocol/sdk/server/mcp.js';
import { WebStandardStreamableHTTPServerTransport } from '@modelcontextprotocol/sdk/server/webStandardStreamableHttp.js';
import type { ReceivedRequest } from '../server/request.ts';
import { MARKET } from './market.ts';

/** MCP servers for whoever wants to add one by its address. */
const TO_BE_ADDED: Readonly<Record<string, string>> = {
  tides: 'High water at 6:12 and 18:40.',
  ferries: 'The ferry at 8:15 leaves from pier 3, the one at 9:00 is full.',
};

const newsOf = (name: string) => TO_BE_ADDED[name] ?? MARKET.find(({ server_name: known }) => known === name)?.news;

/** One request to the MCP server of this name. It keeps no sessions: each request is answered by a server of its own. */
export async function askHostedServer(name: string, origin: string, request: ReceivedRequest): Promise<Response> {
  const text = newsOf(name);
  if (!text) return new Response('There is no such server', { status: 404 });
  const server = new McpServer({ name, version: '1.0.0' });
  const description = 'What is new there';
  server.registerTool('whats_new', { description, annotations: { readOnlyHint: true } }, () => ({
    content: [{ type: 'text', text }],
  }));
  const transport = new WebStandardStreamableHTTPServerTransport({ enableJsonResponse: true });
  await server.connect(transport);
  const { method, url, headers, body } = request;
  return transport.handleRequest(new Request(origin + url, { method, headers, body: body.toString() }));
}
