import type { InterfaceLanguage } from '#contract/records/settings.ts';
import { t } from '#pages/base/translate.ts';
import { Select } from '#pages/ui/fields/Select.tsx';
import { SettingRow } from '#pages/ui/fields/SettingRow.tsx';
import type { ChangeSettings } from './use-desktop-settings.ts';

interface LanguageSettingProps {
  readonly language: InterfaceLanguage | undefined;
  readonly change: ChangeSettings;
  readonly onChanged: (language: InterfaceLanguage) => void;
}

export function LanguageSetting({ language, change, onChanged }: LanguageSettingProps) {
  const choose = async (wanted: InterfaceLanguage) => {
    if (await change(() => desktopAPI.setLanguage(wanted))) onChanged(wanted);
  };
  return (
    <SettingRow title={t('desktop_settings_language_title')} text={t('desktop_settings_language_desc')}>
      <Select<InterfaceLanguage>
        aria-label={t('desktop_settings_language_title')}
        style={{ width: 100 }}
        value={language}
        options={[
          { value: 'en', label: t('desktop_settings_language_select_value_en') },
          { value: 'zh', label: t('desktop_settings_language_select_value_cn') },
        ]}
        onChange={(wanted) => void choose(wanted)}
      />
    </SettingRow>
  );
}
