import { fireEvent, render, screen } from '@testing-library/react';
import type { ReactNode } from 'react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { openPage } from '#testing/open-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { t } from '#pages/base/translate.ts';
import { PermissionPrompt } from './PermissionPrompt.tsx';

/** After which a click counts, and without any key a key. */
const READING_TIME = 500;
const KEY_PAUSE = 1000;
/** The test's own clock, for the page and for its events. */
let now: number;
const onAnswer = vi.fn();
let show: (screen: ReactNode) => void;

function Screen({ requestId = 1, isOtherOpen = false }) {
  return (
    <ThemeRoot>
      <PermissionPrompt request={{ requestId, chatId: 7, title: 'Folder', content: 'Allow x' }} onAnswer={onAnswer} />
      <CustomModal open={isOtherOpen} label="Other">
        <input aria-label="Name" />
      </CustomModal>
    </ThemeRoot>
  );
}

beforeEach(async () => {
  onAnswer.mockReset();
  now = 1000;
  vi.spyOn(performance, 'now').mockImplementation(() => now);
  vi.spyOn(Event.prototype, 'timeStamp', 'get').mockImplementation(() => now);
  openPage(new ScriptedShell().globals());
  show = render(<Screen />).rerender;
  await screen.findByText('Allow x ?');
});
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('keys answer after a second without any key', async () => {
  now += KEY_PAUSE - 1;
  await userEvent.keyboard('{Enter}');
  now += KEY_PAUSE - 1;
  await userEvent.keyboard('{Enter}');
  expect(onAnswer).not.toHaveBeenCalled();
  for (const keys of ['{Enter}', '{Control>}{Enter}{/Control}', '{Escape}']) {
    now += KEY_PAUSE;
    await userEvent.keyboard(keys);
  }
  expect(onAnswer.mock.calls).toEqual([
    [1, 'once'],
    [1, 'always'],
    [1, 'deny'],
  ]);
});

test('keys that are meant for something else allow nothing', async () => {
  now += KEY_PAUSE;
  const dialog = screen.getByRole('dialog');
  fireEvent.keyDown(dialog, { key: 'Enter', repeat: true });
  fireEvent.keyDown(dialog, { key: 'Enter', isComposing: true });
  show(<Screen isOtherOpen />);
  await userEvent.type(await screen.findByLabelText('Name'), 'x{Enter}');
  expect(onAnswer).not.toHaveBeenCalled();
});

test('Enter on a button presses that button', async () => {
  now += READING_TIME;
  screen.getByRole('button', { name: /Deny/ }).focus();
  await userEvent.keyboard('{Enter}');
  await vi.waitFor(() => expect(onAnswer.mock.calls).toEqual([[1, 'deny']]));
});

test('a click counts for the question that it was made on', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  now += READING_TIME;
  const button = screen.getByRole('button', { name: /Allow once/ });
  button.focus();
  fireEvent.click(button);
  show(<Screen requestId={2} />);
  expect(screen.getByRole('dialog')).toHaveFocus();
  now += READING_TIME - 1;
  fireEvent.click(screen.getByRole('button', { name: /Always allow/ }));
  // Buttons put a click off, in case another one follows.
  vi.advanceTimersByTime(1000);
  expect(onAnswer.mock.calls).toEqual([[1, 'once']]);
});

test('keys do not answer a question that something covers', async () => {
  now += KEY_PAUSE;
  const cover = document.body.appendChild(document.createElement('div'));
  cover.style.cssText = 'position: fixed; inset: 50% 0 0; z-index: 5000';
  await userEvent.keyboard('{Enter}');
  expect(onAnswer).not.toHaveBeenCalled();
  cover.remove();
  now += KEY_PAUSE;
  await userEvent.keyboard('{Enter}');
  expect(onAnswer).toHaveBeenCalledWith(1, 'once');
});

test('a long command cannot hide what the question is about, nor its answers, nor signs that nobody sees', async () => {
  await page.viewport(768, 360);
  const content = t('folder_bash_delete_modal_desc', 'x');
  const command = `ls\n${'\n'.repeat(200)}rm x \u202Ecod.a`;
  const request = { requestId: 3, chatId: 7, title: 'Command', content, command, reasons: ['rm x \u202Ecod.a'] };
  show(
    <ThemeRoot>
      <PermissionPrompt request={request} onAnswer={onAnswer} />
    </ThemeRoot>,
  );
  const [subject] = await screen.findAllByText(/rm x/);
  expect(subject?.textContent).toBe(String.raw`rm x \u{202e}cod.a`);
  for (const element of [
    subject!,
    screen.getByRole('button', { name: /Allow once/ }),
    screen.getByText(/in all tasks/),
  ]) {
    const { top, bottom } = element.getBoundingClientRect();
    expect(top > 0 && bottom < innerHeight).toBe(true);
  }
});

test('a question leaves somebody who writes at their text; the question is answered by a click, or by its keys after Tab', async () => {
  const prompt = (requestId?: number) => (
    <ThemeRoot>
      <textarea aria-label="Message" defaultValue="Dear " />
      <PermissionPrompt
        request={requestId ? { requestId, chatId: 7, title: 'Command', content: 'Allow y' } : undefined}
        onAnswer={onAnswer}
      />
    </ThemeRoot>
  );
  show(prompt());
  const field = await screen.findByLabelText<HTMLTextAreaElement>('Message');
  field.focus();
  show(prompt(4));
  await screen.findByText('Allow y ?');
  now += KEY_PAUSE;
  await userEvent.keyboard('Robin,{Enter}thanks');
  expect(field.value).toContain('Robin,\nthanks');
  expect(onAnswer).not.toHaveBeenCalled();

  fireEvent.click(screen.getByRole('button', { name: /Deny/ }));
  await vi.waitFor(() => expect(onAnswer.mock.calls).toEqual([[4, 'deny']]));
  expect(document.activeElement).toBe(field);
  await userEvent.keyboard('{Tab}');
  expect(document.activeElement).toBe(screen.getByRole('button', { name: /Deny/ }));
  show(prompt());
  await vi.waitFor(() => expect(document.activeElement).toBe(field));
});
