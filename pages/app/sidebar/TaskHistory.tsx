import clsx from 'clsx';
import { SidebarOpenExternalIcon } from '#pages/icons/sidebar-icons.tsx';
import { t } from '#pages/base/translate.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { TaskHistoryList } from './TaskHistoryList.tsx';
import styles from './TaskHistory.module.css';

export function TaskHistory({ isWebTipOpen }: { readonly isWebTipOpen?: boolean }) {
  const isCollapsed = useAppSelector(({ global }) => global.menuCollapsed);

  return (
    <section className={clsx(styles.section, isCollapsed && styles.hidden)} inert={isCollapsed}>
      <header className={styles.head}>
        <h2>{t('task_history')}</h2>
        <span className={clsx(styles.web, isWebTipOpen && styles.webShown)}>
          <IconButton
            tip={<span className={styles.tip}>{t('desktop_task_history_tooltip')}</span>}
            label={t('desktop_task_history_tooltip')}
            tipOpen={isWebTipOpen || undefined}
            tipClassName={isWebTipOpen ? styles.unasked : undefined}
            placement="bottomRight"
            onClick={() => void desktopAPI.openExternal(siteLinks().site)}
          >
            <SidebarOpenExternalIcon />
          </IconButton>
        </span>
      </header>
      <TaskHistoryList />
    </section>
  );
}
