import { t } from '#pages/base/translate.ts';
import { useIsConnectionLost } from '#pages/core/push/connection-state.ts';
import styles from './ConnectionNotice.module.css';

/** One quiet line while the service can't be reached. A loss of a moment isn't worth a word. */
export function ConnectionNotice() {
  const isLost = useIsConnectionLost();
  return isLost && <output className={styles.notice}>{t('no_connection')}</output>;
}
