import { useEffect, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { desktopActions } from '#pages/core/store/slices/desktop-slice.ts';

/** After so many confirmations the user knows what a picked folder means. */
const CONFIRMATIONS_NEEDED = 3;

interface KnownFolders {
  readonly defaultFolder?: string;
  /** Newest first. */
  readonly recent: readonly string[];
  readonly maxRecent: number;
}

/** The folder in which the next new chat works, and the ways to choose another. */
export function useFolderChoice() {
  const dispatch = useAppDispatch();
  const pickedFolder = useAppSelector(({ desktop }) => desktop.userSelectedWorkspaceDir);
  const [known, setKnown] = useState<KnownFolders>({ recent: [], maxRecent: 3 });
  const [isLoading, setIsLoading] = useState(true);
  const [folderAwaitingTrust, setFolderAwaitingTrust] = useState('');

  useEffect(() => {
    readKnownFolders()
      .then(setKnown)
      .catch((error: unknown) => console.error('[WorkspaceSelect] Failed to load stored data:', error))
      .finally(() => setIsLoading(false));
  }, []);

  const choose = async (folder: string) => {
    dispatch(desktopActions.setUserSelectedWorkspaceDir(folder));
    if (known.recent.includes(folder)) return;
    const recent = [folder, ...known.recent].slice(0, known.maxRecent);
    try {
      await desktopAPI.setDesktopConfig({ recentWorkspaces: recent });
      setKnown({ ...known, recent });
    } catch (error) {
      console.error('[WorkspaceSelect] Failed to save recent workspaces:', error);
    }
  };

  const pick = async () => {
    try {
      const defaultPath = pickedFolder || known.defaultFolder;
      const { path } = await desktopAPI.selectDirectory({ title: t('select_workspace_directory'), defaultPath });
      if (!path) return;
      const { workspaceTrustConfirmCount = 0 } = await desktopAPI.getDesktopConfig();
      if (workspaceTrustConfirmCount < CONFIRMATIONS_NEEDED) {
        setFolderAwaitingTrust(path);
        return;
      }
      await choose(path);
      await permitFolder(path, { isConfirmed: false });
    } catch (error) {
      console.error('[WorkspaceSelect] Failed to select directory:', error);
    }
  };

  const trust = async () => {
    if (!folderAwaitingTrust) return;
    try {
      await choose(folderAwaitingTrust);
      await permitFolder(folderAwaitingTrust, { isConfirmed: true });
    } catch (error) {
      console.error('trustWorkspacePath error', error);
    } finally {
      setFolderAwaitingTrust('');
    }
  };

  const { defaultFolder, recent } = known;
  return {
    folder: pickedFolder || defaultFolder || '',
    defaultFolder,
    recent,
    isLoading,
    folderAwaitingTrust,
    choose,
    pick,
    trust,
    refuse: () => setFolderAwaitingTrust(''),
  };
}

async function readKnownFolders(): Promise<KnownFolders> {
  const { workingDirectory, recentWorkspaces = [], maxRecentWorkspaces } = await desktopAPI.getDesktopConfig();
  return { defaultFolder: workingDirectory, recent: recentWorkspaces, maxRecent: maxRecentWorkspaces || 3 };
}

/** The agent may use the folder in every chat from now on. */
async function permitFolder(folder: string, { isConfirmed }: { readonly isConfirmed: boolean }): Promise<void> {
  await desktopAPI.changePermissions({ list: 'files', add: [folder] });
  if (!isConfirmed) return;
  const { workspaceTrustConfirmCount = 0 } = await desktopAPI.getDesktopConfig();
  await desktopAPI.setDesktopConfig({ workspaceTrustConfirmCount: workspaceTrustConfirmCount + 1 });
}
