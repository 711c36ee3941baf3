import { t } from '#pages/base/translate.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import styles from './WatermarkSetting.module.css';

/** Leads to what one agrees to by doing without the watermark. */
export function WatermarkRules() {
  return (
    <button type="button" className={styles.rules} onClick={() => openUrl(siteLinks().watermarkRules)}>
      {t('download_watermark_rules_link')}
    </button>
  );
}
