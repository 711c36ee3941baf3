import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import styles from './BusyTrafficBanner.module.css';

/** Says above the start screen that the service has more to do than usual. */
export function BusyTrafficBanner() {
  const isBusy = useAppSelector(({ global }) => global.isAgentBusy);
  return isBusy && <p className={styles.banner}>{t('system_busy')}</p>;
}
