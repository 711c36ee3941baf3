import { logViewerBridge, type LogEntry } from '#contract/bridge/log-viewer.ts';
import { expect, test } from '#testing/page-test.ts';

const entry = (level: string, message: string): LogEntry => ({ timestamp: '', level, message, raw: '' });

test('the newest log opens at its end; level and text narrow it down', async ({ page, shell }) => {
  const files = [
    { name: 'main.log', path: '/logs/main.log', size: 1536, modifiedTime: '2026-01-02T00:00:00Z' },
    { name: 'old.log', path: '/logs/old.log', size: 1023, modifiedTime: '2026-01-01T00:00:00Z' },
  ];
  const lines = Array.from({ length: 300 }, (_, index) => entry('info', `Line ${index + 1}`));
  shell.answer(logViewerBridge, {
    getFiles: () => files,
    getContent: (_caller, path) =>
      path === '/logs/main.log' ? [...lines, entry('error', 'The Disk is full'), entry('info', 'disk checked')] : [],
  });
  await page.goto('/log-viewer');
  await expect(page.getByRole('button', { name: 'main.log 1.5 KB' })).toHaveAttribute('aria-current', 'true');
  await expect(page.getByText('disk checked')).toBeInViewport();
  await expect(page.getByRole('status')).toHaveText('302 / 302 entries');

  await page.getByPlaceholder('Search logs...').fill('DISK');
  await expect(page.getByRole('status')).toHaveText('2 / 302 entries');
  await page.getByRole('combobox', { name: 'Level' }).click();
  await page.getByText('Error', { exact: true }).click();
  await expect(page.getByRole('log')).toHaveText('[ERROR]The Disk is full');
  await page.getByPlaceholder('Search logs...').fill('tape');
  await expect(page.getByRole('log')).toHaveText('No matching entries');

  await page.getByRole('button', { name: 'old.log 1023 B' }).click();
  await expect(page.getByRole('log')).toHaveText('No log entries');
});
