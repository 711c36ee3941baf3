import { act, fireEvent, render, screen } from '@testing-library/react';
import type { ComponentProps } from 'react';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { noteCallEnd } from '#pages/chat/events/call-end.ts';
import { noteConnection } from '#pages/core/push/connection-state.ts';
import type { TaskWorkspace } from '../task-workspace.ts';
import { WorkspaceFileTree } from './WorkspaceFileTree.tsx';

const file = (name: string) => ({ path: name, name, isFolder: false });

function open(found: Partial<TaskWorkspace>, more: Partial<ComponentProps<typeof WorkspaceFileTree>> = {}) {
  const workspace = { id: '/garden', folder: '/garden', isElsewhere: false, ...found } as TaskWorkspace;
  const tree = (isAgentBusy: boolean) => (
    <div style={{ display: 'flex', height: 400 }}>
      <WorkspaceFileTree chatId={1} isVisible onFileSelect={() => {}} {...{ workspace, isAgentBusy }} {...more} />
    </div>
  );
  const { rerender } = render(tree(true));
  return { endRun: () => rerender(tree(false)) };
}

test('the files are there while the agent works, and those that it has made when it is done', async () => {
  const list = vi.fn(async () => [file('beds')]);
  const { endRun } = open({ list });
  await screen.findByRole('treeitem', { name: /beds/ });
  list.mockResolvedValue([file('beds'), file('paths')]);
  endRun();
  await screen.findByRole('treeitem', { name: /paths/ });
});

test('a new file shows while steps end faster than its folder is read', async () => {
  const answers: ((files: ReturnType<typeof file>[]) => void)[] = [];
  const list = vi.fn(() => new Promise<ReturnType<typeof file>[]>((resolve) => answers.push(resolve)));
  open({ list });
  const tool_call = { tool_call_id: 'step', tool_call_status: ToolCallStatus.Finished };
  for (let step = 0; step < 4; step += 1) act(() => noteCallEnd({ chat_message: { tool_call } } as never));
  await act(async () => answers[0]?.([file('beds')]));
  await screen.findByRole('treeitem', { name: /beds/ });
  // What came into the folder meanwhile.
  expect(list).toHaveBeenCalledTimes(2);
  await act(async () => answers[1]?.([file('beds'), file('paths')]));
  await screen.findByRole('treeitem', { name: /paths/ });
  expect(list).toHaveBeenCalledTimes(2);
});

test('an open folder can be closed while it is read again', async () => {
  const list = vi.fn(async (path: string) => (path ? [file('beds/one')] : [{ ...file('beds'), isFolder: true }]));
  const { endRun } = open({ list });
  const folder = await screen.findByRole('treeitem', { name: 'beds' });
  fireEvent.click(folder);
  await screen.findByRole('treeitem', { name: /one/ });
  list.mockReturnValue(new Promise(() => {}));
  endRun();
  fireEvent.click(folder);
  expect(screen.queryByRole('treeitem', { name: /one/ })).toBeNull();
});

test('a file that the page leads to comes into view, however deep it lies and however long its folder is', async () => {
  const inside: Readonly<Record<string, ReturnType<typeof file>[]>> = {
    '': [{ ...file('web'), isFolder: true }],
    web: [{ ...file('web/pages'), isFolder: true }],
    'web/pages': Array.from({ length: 500 }, (_, page) => file(`web/pages/${page}.html`)),
  };
  const path = 'web/pages/400.html';
  const search = async () => ({ files: inside['web/pages']!, quiet: [] });
  open({ list: async (folder) => inside[folder]!, search }, { wanted: { path }, selectedFilePath: path });
  await screen.findByRole('treeitem', { name: /400/ });
  // What is found is read from its beginning.
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'html' } });
  await screen.findByRole('heading', { name: 'Search Results' });
  await screen.findByRole('treeitem', { name: /\/0\.html/ });
  expect(screen.getByRole('tree').scrollTop).toBe(0);
});

test('files that could not be read are there when the network is back', async () => {
  const list = vi.fn<() => Promise<ReturnType<typeof file>[]>>(() => Promise.reject(new Error('No network')));
  open({ list });
  await screen.findByText('This folder could not be read');
  list.mockResolvedValue([file('beds')]);
  act(() => [false, true].forEach(noteConnection));
  await screen.findByRole('treeitem', { name: /beds/ });
});

test('what the service has listed stays while it cannot be reached', async () => {
  const list = vi.fn(async () => [file('beds')]);
  const { endRun } = open({ folder: undefined, list });
  await screen.findByRole('treeitem', { name: /beds/ });
  const lost = Promise.reject(new Error('No network'));
  list.mockReturnValue(lost);
  endRun();
  await act(() => lost.catch(() => {}));
  expect(screen.getByRole('treeitem', { name: /beds/ })).toBeVisible();
});

test('a search that fails does not say that there are no such files', async () => {
  open({ list: async () => [file('beds')], search: () => Promise.reject(new Error('The folder is gone')) });
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'beds' } });
  await screen.findByText('The search failed.');
});

test('without a mouse, Tab leads from the selected file to the way to its folder', async () => {
  await page.viewport(1280, 800);
  open({ list: async () => [file('beds'), file('paths')] }, { selectedFilePath: 'paths' });
  const row = await screen.findByRole('treeitem', { name: /paths/ });
  screen.getByRole('tree').focus();
  await userEvent.keyboard('{Tab}');
  expect(document.activeElement).toHaveAccessibleName('Show in folder');
  expect(row).toContainElement(document.activeElement as HTMLElement);
});
