import { useState } from 'react';
import type { InterfaceLanguage } from '#contract/records/settings.ts';
import { loadTexts, t } from '#pages/base/translate.ts';
import { Platform } from '#pages/core/platform.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { Switch } from '#pages/ui/fields/Switch.tsx';
import { CommandAllowListEditor } from './CommandAllowListEditor.tsx';
import { FilePermissionListEditor } from './FilePermissionListEditor.tsx';
import { LanguageSetting } from './LanguageSetting.tsx';
import { LogUpload } from './LogUpload.tsx';
import { RestartPromptModal } from './RestartPromptModal.tsx';
import { SettingRow } from '#pages/ui/fields/SettingRow.tsx';
import { ShortcutRecorder } from './ShortcutRecorder.tsx';
import { TesterSettings } from './TesterSettings.tsx';
import { useDesktopSettings } from './use-desktop-settings.ts';
import { WorkingFolderSetting } from './WorkingFolderSetting.tsx';
import styles from './DesktopSettingsTab.module.css';

/** What the application does on this computer. */
export function DesktopSettingsTab() {
  const { settings, change } = useDesktopSettings();
  const [openEditor, setOpenEditor] = useState<'commands' | 'files'>();
  const [restartPrompt, setRestartPrompt] = useState<{ readonly open: boolean; readonly language?: InterfaceLanguage }>(
    {
      open: false,
    },
  );
  if (settings.state === 'failed') return <LoadFailure onRetry={settings.reload} />;
  if (settings.state !== 'ready') return <LateLoader />;

  const { config, startsAtLogin } = settings.data;
  /** In the language that the application will speak then. */
  const offerRestart = async (language = config.language) => {
    await loadTexts(language);
    setRestartPrompt({ open: true, language });
  };
  const changeShortcut = (keys: string) =>
    change(
      () => desktopAPI.setGlobalAccessShortcut({ ...config.globalAccessShortcut, miniChatCreate: keys }),
      t('desktop_settings_shortcut_error_msg'),
    );

  return (
    <>
      <ul className={styles.settings}>
        <SettingRow title={t('desktop_settings_menubar_title')} text={t('desktop_settings_menubar_desc')}>
          <Switch
            aria-label={t('desktop_settings_menubar_title')}
            checked={config.menuBarVisible !== false}
            onChange={(isWanted) => void change(() => desktopAPI.setTrayVisible(isWanted))}
          />
        </SettingRow>
        <SettingRow title={t('desktop_settings_startup_title')} text={t('desktop_settings_startup_desc')}>
          <Switch
            aria-label={t('desktop_settings_startup_title')}
            checked={startsAtLogin}
            onChange={(isWanted) =>
              void change(() => desktopAPI.setRunOnStartup(isWanted), t('desktop_settings_startup_refused'))
            }
          />
        </SettingRow>
        <SettingRow title={t('desktop_settings_shortcut_title')} text={t('desktop_settings_shortcut_desc')}>
          <ShortcutRecorder
            label={t('desktop_settings_shortcut_title')}
            value={config.globalAccessShortcut.miniChatCreate}
            onChange={(keys) => void changeShortcut(keys)}
          />
        </SettingRow>
        <WorkingFolderSetting folder={config.workingDirectory} change={change} onChanged={() => void offerRestart()} />
        {desktopPlatform.platform !== Platform.LINUX && (
          <SettingRow title={t('desktop_settings_notifications_title')} text={t('desktop_settings_notifications_desc')}>
            <Button variant="gray" onClick={() => void change(() => desktopAPI.openNotificationSettings())}>
              {t('organizations_manage_button')}
            </Button>
          </SettingRow>
        )}
        <SettingRow title={t('desktop_settings_cmd_allowlist_title')} text={t('desktop_settings_cmd_allowlist_desc')}>
          <Button variant="gray" onClick={() => setOpenEditor('commands')}>
            {t('desktop_settings_cmd_allowlist_edit_btn')}
          </Button>
        </SettingRow>
        <SettingRow title={t('desktop_settings_file_perm_title')} text={t('desktop_settings_file_perm_desc')}>
          <Button variant="gray" onClick={() => setOpenEditor('files')}>
            {t('desktop_settings_file_perm_edit_btn')}
          </Button>
        </SettingRow>
        <LanguageSetting
          language={config.language}
          change={change}
          onChanged={(language) => void offerRestart(language)}
        />
        {(__BUILD_ENV__ === 'prod' || __BUILD_ENV__ === 'staging') && <LogUpload />}
        {__BUILD_ENV__ !== 'prod' && (
          <TesterSettings config={config} change={change} onChanged={() => void offerRestart()} />
        )}
      </ul>
      <CommandAllowListEditor
        isOpen={openEditor === 'commands'}
        onClose={() => setOpenEditor(undefined)}
        value={config.commandAllowList ?? []}
        onChange={(entries) => void change(() => desktopAPI.changePermissions({ list: 'commands', ...entries }))}
      />
      <FilePermissionListEditor
        isOpen={openEditor === 'files'}
        onClose={() => setOpenEditor(undefined)}
        value={config.filePermissionList ?? []}
        onChange={(entries) => void change(() => desktopAPI.changePermissions({ list: 'files', ...entries }))}
      />
      <RestartPromptModal {...restartPrompt} onClose={() => setRestartPrompt({ ...restartPrompt, open: false })} />
    </>
  );
}
