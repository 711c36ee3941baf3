import { expect, test } from 'vitest';
import type { DesktopConfig } from '#contract/records/settings.ts';
import { changePermissions, readPermissions } from './permission-lists.ts';

test('entries join and leave one list, of one chat or of all; the chats that were granted nothing for longest go', () => {
  const chat = (lastAccessTime: number) => ({ commands: ['ls'], files: [], lastAccessTime });
  let config: DesktopConfig = {
    workingDirectory: '/work',
    globalAccessShortcut: {},
    chatPermissions: { 1: chat(10), 2: chat(20) },
    maxChatPermissions: 2,
  };
  const change = (wanted: Parameters<typeof changePermissions>[1]) => {
    config = { ...config, ...changePermissions(config, wanted) };
    return readPermissions(config, wanted);
  };
  expect(change({ list: 'files', add: ['/a', '/b', '/a'] })).toEqual(['/a', '/b']);
  expect(change({ list: 'files', add: ['/c'], remove: ['/a', '/never'] })).toEqual(['/b', '/c']);
  expect(change({ list: 'commands', chatId: 1, add: ['rm'] })).toEqual(['ls', 'rm']);
  expect(change({ list: 'files', chatId: 3, add: ['/d'] })).toEqual(['/d']);
  expect(Object.keys(config.chatPermissions ?? {})).toEqual(['1', '3']);
  expect([config.commandAllowList, config.filePermissionList]).toEqual([undefined, ['/b', '/c']]);
});
