import { t } from '#pages/base/translate.ts';
import { isChinaEdition } from '#pages/core/platform.ts';
import { ThemeDarkIcon, ThemeLightIcon, ThemeSystemIcon } from '#pages/icons/theme-icons.tsx';
import {
  ThemeDarkPreviewPicture,
  ThemeLightPreviewPicture,
  ThemeSystemPreviewPicture,
} from '#pages/icons/theme-preview-pictures.tsx';
import { useThemeMode } from '#pages/ui/theme/use-theme-mode.ts';
import { ThemeOptionCard } from './ThemeOptionCard.tsx';
import { WatermarkSetting } from './WatermarkSetting.tsx';
import styles from './GeneralSettingsTab.module.css';

export function GeneralSettingsTab() {
  const { isDark, isSystem, setTheme } = useThemeMode();
  return (
    <>
      <fieldset className={styles.section}>
        <legend className={styles.title}>{t('settings_modal_general_appearance')}</legend>
        <div className={styles.themes}>
          <ThemeOptionCard
            icon={<ThemeLightIcon />}
            label={t('switch_theme_light')}
            sample={<ThemeLightPreviewPicture />}
            isSelected={!isSystem && !isDark}
            onClick={() => setTheme('light')}
          />
          <ThemeOptionCard
            icon={<ThemeDarkIcon />}
            label={t('switch_theme_dark')}
            sample={<ThemeDarkPreviewPicture />}
            isSelected={!isSystem && isDark}
            onClick={() => setTheme('dark')}
          />
          <ThemeOptionCard
            icon={<ThemeSystemIcon />}
            label={t('switch_theme_system')}
            sample={<ThemeSystemPreviewPicture />}
            isSelected={isSystem}
            onClick={() => setTheme('system')}
          />
        </div>
      </fieldset>
      {isChinaEdition() && (
        <section className={styles.section}>
          <h3 className={styles.title}>{t('settings_modal_general_media_download')}</h3>
          <WatermarkSetting />
        </section>
      )}
    </>
  );
}
