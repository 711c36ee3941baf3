import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { systemBridge } from '#contract/bridge/system.ts';
import { toast } from '#pages/core/toast.ts';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { FilePathLink } from './FilePathLink.tsx';

test('a click on a file that is gone says so', async () => {
  const shell = new ScriptedShell().answer(systemBridge, {
    openFileInFolder: (_caller, path) => ({ success: false, error: `File not found: ${path}` }),
  });
  openPage(shell.globals());
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const showError = vi.spyOn(toast, 'error').mockImplementation(() => {});
  render(<FilePathLink>/garden/beds.md</FilePathLink>);
  fireEvent.click(screen.getByRole('button'));
  await expect.poll(() => showError.mock.calls).toEqual([['The file could not be opened']]);
});
