import { expect, test } from 'vitest';
import { McpServerSource } from '#contract/records/connector.ts';
import { connectorConfigs } from './connector-configs.ts';

test('a connector that is switched on or off takes nothing from the others', () => {
  const tides = { name: 'Tides', url: 'https://tides.example/mcp', type: McpServerSource.UserCustomized, server_id: 7 };
  const ofAnotherUser = { name: 'Ferries', url: 'https://ferries.example/mcp' };
  const before = [tides, ofAnotherUser, { name: '', server_id: 9 }];
  const added = [{ server_id: 12, base_info: { server_name: 'Notes' } }];
  expect(connectorConfigs(['Ferries', '9', 'Notes', 'Tides'], before, added)).toEqual([
    ofAnotherUser,
    { name: '', server_id: 9 },
    { name: 'Notes', server_id: '12' },
    tides,
  ]);
});
