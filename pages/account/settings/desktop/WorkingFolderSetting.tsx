import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { WorkspaceTrustModal } from '#pages/chat/working-folder/WorkspaceTrustModal.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { SettingRow } from '#pages/ui/fields/SettingRow.tsx';
import type { ChangeSettings } from './use-desktop-settings.ts';

interface WorkingFolderSettingProps {
  readonly folder: string;
  readonly change: ChangeSettings;
  readonly onChanged: () => void;
}

/** The folder in which new tasks work. */
export function WorkingFolderSetting({ folder, change, onChanged }: WorkingFolderSettingProps) {
  const [folderAwaitingTrust, setFolderAwaitingTrust] = useState('');

  const pick = async () => {
    const { path } = await desktopAPI.selectDirectory({ defaultPath: folder });
    if (path) setFolderAwaitingTrust(path);
  };
  const trust = async () => {
    const isDone = await change(async () => {
      await desktopAPI.changePermissions({ list: 'files', add: [folderAwaitingTrust] });
      return desktopAPI.setDesktopConfig({ workingDirectory: folderAwaitingTrust });
    });
    setFolderAwaitingTrust('');
    if (isDone) onChanged();
  };

  return (
    <SettingRow title={t('desktop_settings_workspace_title')} text={folder || t('desktop_settings_not_set')}>
      <Button variant="gray" onClick={() => void pick()}>
        {t('desktop_settings_workspace_change_btn')}
      </Button>
      <WorkspaceTrustModal
        open={folderAwaitingTrust !== ''}
        workspacePath={folderAwaitingTrust}
        onCancel={() => setFolderAwaitingTrust('')}
        onTrust={trust}
      />
    </SettingRow>
  );
}
