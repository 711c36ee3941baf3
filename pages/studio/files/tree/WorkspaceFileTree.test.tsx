import { fireEvent, render, screen } from '@testing-library/react';
import { test, vi } from 'vitest';
import type { TaskWorkspace } from '../task-workspace.ts';
import { WorkspaceFileTree } from './WorkspaceFileTree.tsx';

const file = (name: string) => ({ path: name, name, isFolder: false });

function open(found: Partial<TaskWorkspace>) {
  const workspace = { id: '/garden', folder: '/garden', isElsewhere: false, ...found } as TaskWorkspace;
  const tree = (isAgentBusy: boolean) => (
    <WorkspaceFileTree chatId={1} isVisible onFileSelect={() => {}} {...{ workspace, isAgentBusy }} />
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

test('a search that fails does not say that there are no such files', async () => {
  open({ list: async () => [file('beds')], search: () => Promise.reject(new Error('The folder is gone')) });
  fireEvent.change(screen.getByRole('textbox'), { target: { value: 'beds' } });
  await screen.findByText('The search failed.');
});
