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

test('an answer counts until a newer one is there, though another request is underway', () => {
  const names = ['before', 'now', 'then'].map((exhibit_name, server_id) => ({
    server_id,
    base_info: { exhibit_name },
  }));
  const answer = (index: number) => ({ base_resp: { status_code: 0 }, servers: [names[index]] }) as never;
  const { pending, fulfilled } = fetchAddedServers;
  let state = ['a', 'b', 'c'].reduce((last, id) => mcpSlice.reducer(last, pending(id)), mcpSlice.getInitialState());
  const shown = (index: number, id: string) => {
    state = mcpSlice.reducer(state, fulfilled(answer(index), id));
    return [state.mcpAddedServers[0]?.server_id, state.loading.mcpAdded];
  };
  expect([shown(1, 'b'), shown(0, 'a'), shown(2, 'c')]).toEqual([
    [1, true],
    [1, true],
    [2, false],
  ]);
});
