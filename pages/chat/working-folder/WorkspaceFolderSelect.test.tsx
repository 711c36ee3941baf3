import { render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import { beforeEach, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { dialogBridge } from '#contract/bridge/dialogs.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import type { DesktopConfig } from '#contract/records/settings.ts';
import { changePermissions, readPermissions } from '#main/modules/store/permission-lists.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import { ThemeRoot } from '#pages/ui/theme/ThemeRoot.tsx';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { openPage } from '#testing/open-page.ts';
import { WorkspaceFolderSelect } from './WorkspaceFolderSelect.tsx';

let config: DesktopConfig;
const selectDirectory = vi.fn(() => ({ success: true as const, path: '/home/ada/budget', canceled: false as const }));
const pickedFolder = () => appStore.getState().desktop.userSelectedWorkspaceDir;

beforeEach(async () => {
  await page.viewport(1300, 800);
  config = { workingDirectory: '/home/ada/Agent', globalAccessShortcut: {}, recentWorkspaces: ['/home/ada/garden'] };
  const shell = new ScriptedShell().answer(dialogBridge, { selectDirectory }).answer(storageBridge, {
    getDesktopConfig: () => config,
    setDesktopConfig: (_caller, changes) => {
      config = { ...config, ...changes };
      return { success: true };
    },
    changePermissions: (_caller, change) => {
      config = { ...config, ...changePermissions(config, change) };
      return readPermissions(config, change);
    },
  });
  openPage(shell.globals());
  render(
    <ThemeRoot>
      <Provider store={appStore}>
        <WorkspaceFolderSelect />
      </Provider>
    </ThemeRoot>,
  );
  await screen.findByText('Agent');
});

const pickInDialog = async () => {
  await userEvent.click(screen.getByRole('button', { name: /Agent|garden|budget/ }));
  await userEvent.click(await screen.findByText('Select a folder'));
};

test('a folder of the menu is chosen without a question', async () => {
  await userEvent.click(screen.getByRole('button', { name: 'Agent' }));
  await userEvent.click(await screen.findByText('garden'));
  expect(pickedFolder()).toBe('/home/ada/garden');
  expect(config.filePermissionList).toBeUndefined();
});

test('a picked folder needs the trust of the user until it was given three times', async () => {
  config.workspaceTrustConfirmCount = 2;
  await pickInDialog();
  await screen.findByRole('dialog');
  expect(selectDirectory).toHaveBeenCalledWith(undefined, expect.objectContaining({ defaultPath: '/home/ada/Agent' }));
  await userEvent.click(screen.getByText('Cancel'));
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(pickedFolder()).toBeUndefined();
  expect(config.recentWorkspaces).toEqual(['/home/ada/garden']);

  await pickInDialog();
  await screen.findByRole('dialog');
  await userEvent.click(screen.getByText('Trust Workspace'));
  await waitFor(() => expect(pickedFolder()).toBe('/home/ada/budget'));
  await waitFor(() => expect(config.workspaceTrustConfirmCount).toBe(3));
  expect(config.filePermissionList).toEqual(['/home/ada/budget']);
  expect(config.recentWorkspaces).toEqual(['/home/ada/budget', '/home/ada/garden']);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  config.filePermissionList = [];
  await pickInDialog();
  await waitFor(() => expect(config.filePermissionList).toEqual(['/home/ada/budget']));
  expect(config.workspaceTrustConfirmCount).toBe(3);
  expect(screen.queryByRole('dialog')).toBeNull();
});
