import { t } from '#pages/base/translate.ts';
import styles from './ErrorPage.module.css';

export function ErrorPage() {
  return (
    <main className={styles.page}>
      <img src="/assets/img/breakDown.png" alt="" width={160} height={160} />
      <p role="alert">{t('text_global_error')}</p>
    </main>
  );
}
