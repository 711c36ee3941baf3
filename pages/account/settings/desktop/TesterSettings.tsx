import type { DesktopConfig } from '#contract/records/settings.ts';
import { t } from '#pages/base/translate.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { Switch } from '#pages/ui/fields/Switch.tsx';
import { SettingRow } from '#pages/ui/fields/SettingRow.tsx';
import type { ChangeSettings } from './use-desktop-settings.ts';

interface TesterSettingsProps {
  readonly config: DesktopConfig;
  readonly change: ChangeSettings;
  readonly onChanged: () => void;
}

/** Of builds that are not for users. */
export function TesterSettings({ config, change, onChanged }: TesterSettingsProps) {
  const { enableTabDevTools, swimLaneName = '' } = config;
  const changeDevTools = async (isWanted: boolean) => {
    if (await change(() => desktopAPI.setDesktopConfig({ enableTabDevTools: isWanted }))) onChanged();
  };
  const saveLane = (name: string) => {
    if (name !== swimLaneName) void change(() => desktopAPI.setDesktopConfig({ swimLaneName: name }));
  };

  return (
    <>
      {__BUILD_ENV__ !== 'dev' && (
        <>
          <SettingRow title={t('developer_tools')} text={t('developer_tools_desc')}>
            <Switch
              aria-label={t('developer_tools')}
              checked={enableTabDevTools}
              onChange={(isWanted) => void changeDevTools(isWanted)}
            />
          </SettingRow>
          <SettingRow title={t('log_viewer')} text={t('log_viewer_desc')}>
            <Button variant="black" onClick={() => void change(() => logViewerAPI.open())}>
              {t('log_viewer_open')}
            </Button>
          </SettingRow>
        </>
      )}
      <SettingRow
        title={t('swim_lane')}
        text={swimLaneName ? t('swim_lane_is_set', swimLaneName) : t('desktop_settings_not_set')}
      >
        <Input
          aria-label={t('swim_lane')}
          style={{ width: 150 }}
          placeholder={t('swim_lane_placeholder')}
          defaultValue={swimLaneName}
          onBlur={({ target }) => saveLane(target.value.trim())}
        />
      </SettingRow>
    </>
  );
}
