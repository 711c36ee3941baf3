import { expect, test, vi } from 'vitest';
import { EditedText, openText } from './edited-text.ts';

const file = {
  chatId: 7,
  path: 'tides.md',
  name: 'tides.md',
  id: '/home/robin/tides.md',
  read: async () => new TextEncoder().encode('High at noon'),
  readVersion: async (): Promise<string | undefined> => '1',
  write: async () => ({ isWritten: true as const }),
};

test('a file opens also where drafts cannot be read', async () => {
  const failures = vi.spyOn(console, 'error').mockImplementation(() => {});
  const opened = await openText(file);
  expect(opened instanceof EditedText && opened.getText()).toBe('High at noon');
  expect(failures).toHaveBeenCalledWith('Failed to read a draft:', expect.any(Error));
});

test('what is saved while the file is being read again stays on the screen', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const reading = Promise.withResolvers<Uint8Array<ArrayBuffer>>();
  const read = vi.fn(() => reading.promise);
  const stored = { ...file, readVersion: async () => undefined, read };
  const before = { text: 'High at noon', mark: '', encoding: 'utf-8', sha256: 'before' };
  const editing = new EditedText(stored, before, { text: 'High at one', sha256: 'before' });
  const refreshed = editing.refresh();
  await vi.waitFor(() => expect(read).toHaveBeenCalled());
  expect(await editing.save()).toBeUndefined();
  reading.resolve(await file.read());
  expect([await refreshed, editing.getText()]).toEqual([true, 'High at one']);
});
