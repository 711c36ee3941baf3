import { t } from '#pages/base/translate.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import styles from './WatermarkHint.module.css';

/** What the settings of a website are good for; stands in the hint of the button that leads there. */
export function WatermarkHint({ onClose }: { readonly onClose: () => void }) {
  return (
    <div className={styles.tip}>
      <p>
        <strong>{t('watermark_tooltip_title')}</strong>
        {t('watermark_tooltip_desc')}
      </p>
      <button type="button" aria-label={t('close')} className={styles.close} onClick={onClose}>
        <SmallCloseIcon />
      </button>
    </div>
  );
}
