import { render, screen } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { appStore } from '#pages/core/store/app-store.ts';
import { openPage } from '#testing/open-page.ts';
import { notices } from '#testing/notices.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { SensitiveParamsModal } from './SensitiveParamsModal.tsx';
import { SensitiveParamsModalMode, type Variable } from './variable-request.ts';

const { Add, Edit } = SensitiveParamsModalMode;

beforeEach(() => void openPage(new ScriptedShell().globals()));

/** An owner that keeps its variables in memory and may refuse a change. */
function Owner({ type, info, save }: { type: typeof Add | typeof Edit; info?: Variable; save: Save }) {
  const [open, setOpen] = useState(true);
  const close = () => setOpen(false);
  return (
    <>
      <button type="button" aria-expanded={open} onClick={() => setOpen(true)}>
        Open
      </button>
      <SensitiveParamsModal
        modal={{ type, open, info }}
        existingKeys={['TAKEN', 'MINE']}
        onConfirm={close}
        onCancel={close}
        handleAdd={(added) => save(added)}
        handleEdit={(key, value) => save({ [key]: value })}
        handleDelete={() => {}}
      />
    </>
  );
}
type Save = (changed: Record<string, string>) => Promise<boolean>;

const keys = () => page.getByRole('textbox', { name: 'Key Name' });
const values = () => page.getByLabelText('Key Value');
const saveButton = () => page.getByRole('button', { name: 'Save' });

test('added variables are marked when their key is taken, and stay typed while the owner refuses them', async () => {
  const save = vi.fn<Save>().mockResolvedValueOnce(false).mockResolvedValue(true);
  render(<Owner type={Add} save={save} />);
  const more = page.getByRole('button', { name: 'Add Variable' });
  await expect.element(more).toBeDisabled();
  await expect.element(keys()).toHaveFocus();
  await userEvent.keyboard('TAKEN');
  await userEvent.fill(values(), 'one');
  await more.click();
  // The new row has the focus.
  await expect.element(keys().nth(1)).toHaveFocus();
  await userEvent.keyboard('NEW{Enter}');
  await userEvent.fill(values().nth(1), 'two');
  await saveButton().click();
  await expect.element(keys().first()).toHaveFocus();
  await expect.element(page.getByText('Key already exists')).toBeVisible();
  expect(save).not.toHaveBeenCalled();

  await userEvent.fill(keys().first(), ' FREE ');
  await saveButton().click();
  await vi.waitFor(() => expect(save).toHaveBeenLastCalledWith({ FREE: 'one', NEW: 'two' }));
  await expect.element(saveButton()).toBeEnabled();
  expect(notices).toEqual([]);
  await expect.element(values().nth(1)).toHaveValue('two');

  await saveButton().click();
  await vi.waitFor(() => expect(notices).toContain('Add variables successfully'));
  // At once, while the dialog still fades out.
  await expect.element(page.getByText('Open')).toHaveAttribute('aria-expanded', 'false');
  screen.getByText('Open').click();
  await expect.element(values()).toHaveValue('');
});

test('a variable can be renamed, but not to the name of another', async () => {
  const save = vi.fn<Save>().mockResolvedValue(true);
  render(<Owner type={Edit} info={{ key: 'MINE', value: 'v' }} save={save} />);
  const key = page.getByPlaceholder('Enter key');
  await userEvent.fill(key, 'TAKEN');
  await saveButton().click();
  // The error came with the letters already, the click arrives some time later.
  await expect.element(key).toHaveFocus();
  await expect.element(page.getByText('Key already exists')).toBeVisible();
  await userEvent.fill(key, 'OTHER');
  await saveButton().click();
  await vi.waitFor(() => expect(save.mock.calls).toEqual([[{ OTHER: 'v' }]]));
});

test('Escape asks before it takes typed variables along', async () => {
  render(<Owner type={Add} save={vi.fn<Save>()} />);
  await expect.element(keys()).toHaveFocus();
  await userEvent.keyboard('KEY{Escape}');
  expect(appStore.getState().dialogs.confirm?.title).toBe('Discard your changes?');
  await expect.element(keys()).toHaveValue('KEY');
});
