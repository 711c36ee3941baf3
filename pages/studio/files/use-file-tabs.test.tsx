import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import type { WorkspaceFile } from '#pages/content/files/editing/workspace-file.ts';
import { useFileTabs } from './use-file-tabs.ts';

const file = (path: string) => ({ path }) as WorkspaceFile;

test('files with unsaved text that are found late do not take the place of the one that the user has opened', () => {
  const { result } = renderHook(useFileTabs);
  act(() => result.current.open(file('plan.txt')));
  act(() => result.current.openBeside([file('beds.txt'), file('plan.txt')]));
  expect(result.current).toMatchObject({ activePath: 'plan.txt', tabs: [{ path: 'plan.txt' }, { path: 'beds.txt' }] });
});
