import { render, screen, waitFor } from '@testing-library/react';
import { useState } from 'react';
import { beforeEach, expect, test, vi } from 'vitest';
import { cdp, page, userEvent } from 'vitest/browser';
import { CustomModal } from './CustomModal.tsx';
import { Dropdown } from '../menus/Dropdown.tsx';
import { Modal } from './Modal.tsx';
import { hasOpenDialog, holdOpenDialog, subscribeOpenDialogs } from './open-dialogs.ts';
import { Select } from '../fields/Select.tsx';
import { useFocusAfterRemoval } from './use-focus-after-removal.ts';
import { ThemeRoot } from '../theme/ThemeRoot.tsx';

beforeEach(() => page.viewport(1300, 800));

const gone = () => waitFor(() => expect(hasOpenDialog()).toBe(false));

function TwoDialogs() {
  const [isOuterOpen, setIsOuterOpen] = useState(false);
  const [isInnerOpen, setIsInnerOpen] = useState(false);
  return (
    <>
      <button onClick={() => setIsOuterOpen(true)}>open outer</button>
      <CustomModal open={isOuterOpen} title="Outer" closeOnEscape onCancel={() => setIsOuterOpen(false)}>
        {/* oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog has to leave it the focus */}
        <input aria-label="name" autoFocus />
        <button onClick={() => setIsInnerOpen(true)}>open inner</button>
        <CustomModal open={isInnerOpen} title="Inner" closeOnEscape onCancel={() => setIsInnerOpen(false)}>
          <button>only</button>
        </CustomModal>
      </CustomModal>
    </>
  );
}

test('dialogs take the focus, keep it and give it back; Escape reaches the top one only', async () => {
  render(<TwoDialogs />);
  await userEvent.click(screen.getByText('open outer'));
  await expect.element(page.getByLabelText('name')).toHaveFocus();

  await userEvent.click(screen.getByText('open inner'));
  const inner = screen.getByRole('dialog', { name: 'Inner' });
  expect(inner).toHaveFocus();
  for (let presses = 0; presses < 4; presses++) {
    await userEvent.tab();
    expect(inner.contains(document.activeElement)).toBe(true);
  }
  screen.getByText('open outer').focus();
  expect(inner.contains(document.activeElement)).toBe(true);

  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.queryByRole('dialog', { name: 'Inner' })).toBeNull());
  expect(screen.getByText('open inner')).toHaveFocus();
  await userEvent.keyboard('{Escape}');
  screen.getByText('open outer').focus();
  screen.getByText('open outer').click();
  await waitFor(() => expect(screen.getByLabelText('name')).toHaveFocus());
  await userEvent.keyboard('{Escape}');
  await gone();
  expect(screen.getByText('open outer')).toHaveFocus();
});

function ListOfBoats() {
  const [boats, setBoats] = useState(['Ada', 'Bea', 'Cleo']);
  const [asked, setAsked] = useState<string>();
  const remove = () => {
    setBoats(boats.filter((boat) => boat !== asked));
    setAsked(undefined);
  };
  return (
    <>
      <button>New boat</button>
      <ul>
        {boats.map((boat) => (
          <li key={boat}>
            <button>{boat}</button>
            <button onClick={() => setAsked(boat)}>delete {boat}</button>
          </li>
        ))}
      </ul>
      <CustomModal open={asked !== undefined} title="Delete?">
        <button onClick={remove}>Yes</button>
      </CustomModal>
    </>
  );
}

test('a user who deletes a row by keyboard goes on from the one that took its place', async () => {
  render(<ListOfBoats />);
  screen.getByText('delete Bea').focus();
  for (const next of ['delete Cleo', 'delete Ada', 'New boat']) {
    await userEvent.keyboard('{Enter}');
    await userEvent.tab();
    await userEvent.keyboard('{Enter}');
    await waitFor(() => expect(screen.getByText(next)).toHaveFocus());
    await gone();
  }
});

test('a question that outlives its dialog gives the focus back to where that was opened', async () => {
  const Dialogs = () => {
    const [open, setOpen] = useState<readonly string[]>([]);
    return (
      <>
        <button onClick={() => setOpen(['form'])}>Edit</button>
        <CustomModal open={open.includes('form')} title="Form">
          <button onClick={() => setOpen(['form', 'question'])}>Delete</button>
        </CustomModal>
        <CustomModal open={open.includes('question')} title="Sure?">
          <button onClick={() => setOpen(['question'])}>Yes</button>
          <button onClick={() => setOpen([])}>Done</button>
        </CustomModal>
      </>
    );
  };
  render(<Dialogs />);
  for (const name of ['Edit', 'Delete', 'Yes', 'Done']) {
    screen.getByText(name).focus();
    await userEvent.keyboard('{Enter}');
  }
  await gone();
  expect(screen.getByText('Edit')).toHaveFocus();
});

test('a field that waits to be filled in has the focus in a dialog beside an open one, too', async () => {
  const Dialogs = () => {
    const [isAsking, setIsAsking] = useState(false);
    return (
      <>
        <CustomModal open title="List">
          <button onClick={() => setIsAsking(true)}>Add</button>
        </CustomModal>
        <CustomModal open={isAsking} title="Form" closeOnEscape onCancel={() => setIsAsking(false)}>
          {/* oxlint-disable-next-line jsx-a11y/no-autofocus -- the dialog has to leave it the focus */}
          <input aria-label="name" autoFocus />
        </CustomModal>
      </>
    );
  };
  render(<Dialogs />);
  screen.getByText('Add').focus();
  await userEvent.keyboard('{Enter}');
  await waitFor(() => expect(screen.getByLabelText('name')).toHaveFocus());
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.getByText('Add')).toHaveFocus());
});

test('a dialog that opens by itself closes the menu of a narrow window, which would cover it', async () => {
  await page.viewport(600, 800);
  const screens = (isAsked: boolean) => (
    <>
      <Dropdown menu={[{ label: 'Rename' }]}>
        <button>Actions</button>
      </Dropdown>
      <CustomModal open={isAsked} title="Question">
        <button>Yes</button>
      </CustomModal>
    </>
  );
  const { rerender } = render(screens(false));
  await userEvent.click(screen.getByText('Actions'));
  await userEvent.tab();
  rerender(screens(true));
  await waitFor(() => expect(screen.queryByText('Rename')).toBeNull());
  expect(screen.getByRole('dialog', { name: 'Question' })).toHaveFocus();
});

test('Escape in an open option list closes the list, not the dialog', async () => {
  const close = vi.fn<() => void>();
  render(
    <CustomModal open title="Form" closeOnEscape onCancel={close}>
      <Select aria-label="repeat" options={[{ value: 1, label: 'Daily' }]} />
    </CustomModal>,
  );
  screen.getByRole('combobox').focus();
  await userEvent.keyboard('{ArrowDown}');
  await expect.element(page.getByRole('listbox')).toBeInTheDocument();
  await userEvent.keyboard('{Escape}');
  await waitFor(() => expect(screen.getByRole('combobox')).toHaveAttribute('aria-expanded', 'false'));
  expect(close).not.toHaveBeenCalled();
});

test('only a click that begins beside the dialog closes it, and not where typed text would be lost', async () => {
  const close = vi.fn<() => void>();
  const dialog = (maskClosable: boolean) => (
    <CustomModal
      open
      title="Form"
      maskClassName="mask"
      maskClosable={maskClosable}
      onCancel={close}
      footer={<p>foot</p>}
    >
      text
    </CustomModal>
  );
  const { rerender } = render(dialog(true));
  const mask = document.querySelector('.mask') as HTMLElement;
  const corner = { sourcePosition: { x: 4, y: 4 }, targetPosition: { x: 4, y: 4 } };
  await userEvent.dragAndDrop(screen.getByText('foot'), mask, corner);
  expect(close).not.toHaveBeenCalled();
  await userEvent.click(mask, { position: { x: 4, y: 4 } });
  expect(close).toHaveBeenCalledTimes(1);

  rerender(dialog(false));
  await userEvent.click(mask, { position: { x: 4, y: 4 } });
  expect(close).toHaveBeenCalledTimes(1);
});

function Chips() {
  const [chips, setChips] = useState(['a', 'b', 'c']);
  const keepPlace = useFocusAfterRemoval(chips.length);
  const remove = (chip: string, button: Element) => {
    keepPlace(button);
    setChips(chips.filter((other) => other !== chip));
  };
  return (
    <div>
      <button>Add</button>
      <ul>
        {chips.map((chip) => (
          <li key={chip}>
            <button onClick={({ currentTarget }) => remove(chip, currentTarget)}>Remove {chip}</button>
          </li>
        ))}
      </ul>
    </div>
  );
}

test('a user who removes rows by keyboard goes on with the next one, and at last with what adds them', async () => {
  render(<Chips />);
  screen.getByText('Remove b').focus();
  for (const next of ['Remove c', 'Remove a', 'Add']) {
    await userEvent.keyboard('{Enter}');
    await expect.element(page.getByText(next)).toHaveFocus();
  }
});

test('a double click on the button that opens a dialog leaves it open', async () => {
  render(<TwoDialogs />);
  await userEvent.dblClick(screen.getByText('open outer'));
  await expect.element(page.getByLabelText('name')).toHaveFocus();
  expect(screen.getByRole('dialog', { name: 'Outer' })).not.toHaveClass(/closing/);
});

test('the page has an open dialog until the last holder has gone, however they go', async () => {
  const heard: boolean[] = [];
  const unsubscribe = subscribeOpenDialogs((isOpen) => heard.push(isOpen));
  const dialogs = (first: boolean, second: boolean) => (
    <>
      <CustomModal open={first}>one</CustomModal>
      <CustomModal open={second}>two</CustomModal>
    </>
  );
  const { rerender, unmount } = render(dialogs(true, true));
  expect(hasOpenDialog()).toBe(true);
  rerender(dialogs(false, true));
  await waitFor(() => expect(screen.queryByText('one')).toBeNull());
  expect(hasOpenDialog()).toBe(true);
  // Opened again while it leaves: it stays.
  rerender(dialogs(false, false));
  rerender(dialogs(true, false));
  await waitFor(() => expect(screen.queryByText('two')).toBeNull());
  expect(hasOpenDialog()).toBe(true);
  const release = holdOpenDialog();
  unmount();
  expect(hasOpenDialog()).toBe(true);
  release();
  expect(heard).toEqual([true, false]);
  unsubscribe();
});

test('an open menu makes way for a dialog that opens by itself', async () => {
  const dialog = (open: boolean) => (
    <>
      <Dropdown menu={[{ key: 'out', label: 'Log out' }]}>
        <button>Account</button>
      </Dropdown>
      <CustomModal open={open} title="You were invited" />
    </>
  );
  const { rerender } = render(dialog(false));
  await userEvent.click(screen.getByText('Account'));
  await expect.element(page.getByRole('menuitem')).toBeVisible();
  rerender(dialog(true));
  await expect.element(page.getByRole('dialog')).toBeVisible();
  await expect.element(page.getByRole('menuitem')).not.toBeInTheDocument();
});

for (const motion of ['reduce', 'no-preference']) {
  test(`menus and option lists open above the dialog that holds them, with motion "${motion}"`, async () => {
    await cdp().send('Emulation.setEmulatedMedia', { features: [{ name: 'prefers-reduced-motion', value: motion }] });
    render(
      <ThemeRoot>
        <Modal open title="Sign in">
          <Select aria-label="country" options={[{ value: 1, label: 'Norway' }]} />
          <Dropdown menu={[{ label: 'Help' }]}>
            <button>more</button>
          </Dropdown>
        </Modal>
      </ThemeRoot>,
    );
    screen.getByRole('combobox').focus();
    await userEvent.keyboard('{ArrowDown}');
    await userEvent.click(page.getByTitle('Norway').last());
    expect(screen.getByRole('dialog').textContent).toContain('Norway');
    await userEvent.click(screen.getByText('more'));
    await userEvent.click(page.getByRole('menuitem', { name: 'Help' }));
  });
}
