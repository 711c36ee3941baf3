import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { systemBridge } from '#contract/bridge/system.ts';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { MessageLink } from './MessageLink.tsx';

test('a link leads to its file with each button of the mouse but the one for menus', () => {
  const openFileInFolder = vi.fn(() => ({ success: true as const }));
  openPage(new ScriptedShell().answer(systemBridge, { openFileInFolder }).globals());
  render(<MessageLink href="file:///garden/beds.md">Beds</MessageLink>);
  const press = (name: string, button: number) =>
    fireEvent(screen.getByRole('link'), new MouseEvent(name, { button, bubbles: true, cancelable: true }));
  press('auxclick', 2);
  expect(openFileInFolder).not.toHaveBeenCalled();
  press('auxclick', 1);
  press('click', 0);
  expect(openFileInFolder).toHaveBeenCalledTimes(2);
});
