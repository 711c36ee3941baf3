import { expect, test, vi } from 'vitest';
import { EditedText, openText } from './edited-text.ts';

test('a file opens also where drafts can not be read', async () => {
  const failures = vi.spyOn(console, 'error').mockImplementation(() => {});
  const opened = await openText({
    chatId: 7,
    path: 'tides.md',
    name: 'tides.md',
    id: '/home/robin/tides.md',
    read: async () => new TextEncoder().encode('High at noon'),
    readVersion: async () => '1',
    write: async () => ({ isWritten: true }),
  });
  expect(opened instanceof EditedText && opened.getText()).toBe('High at noon');
  expect(failures).toHaveBeenCalledWith('Failed to read a draft:', expect.any(Error));
});
