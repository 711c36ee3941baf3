import { expect, test } from 'vitest';
import type { McpAddedServer } from '#contract/records/connector.ts';
import { fetchAddedServers, mcpSlice } from './mcp-slice.ts';

test('a server of any name is found, and none that is not there', () => {
  const server = { server_id: 7, base_info: { server_name: '__proto__' } } as McpAddedServer;
  const answer = { base_resp: { status_code: 0 }, servers: [server] };
  const asked = mcpSlice.reducer(undefined, fetchAddedServers.pending('a'));
  const { mcpMap } = mcpSlice.reducer(asked, fetchAddedServers.fulfilled(answer as never, 'a'));
  expect(mcpMap['__proto__']).toEqual(server);
  expect(mcpMap['constructor']).toBeUndefined();
});
