import { t } from '#pages/base/translate.ts';
import { Checkbox } from '#pages/ui/fields/Checkbox.tsx';
import { Input } from '#pages/ui/fields/Input.tsx';
import { Select } from '#pages/ui/fields/Select.tsx';
import styles from './LogViewer.module.css';

export type LogLevelFilter = 'all' | 'error' | 'warn' | 'info' | 'debug';

interface LogToolbarProps {
  readonly level: LogLevelFilter;
  readonly onLevelChange: (level: LogLevelFilter) => void;
  readonly search: string;
  readonly onSearchChange: (search: string) => void;
  readonly isAutoScrolling: boolean;
  readonly onAutoScrollChange: (isAutoScrolling: boolean) => void;
  readonly shownCount: number;
  readonly count: number;
}

export function LogToolbar(props: LogToolbarProps) {
  const levels: { value: LogLevelFilter; label: string }[] = [
    { value: 'all', label: t('all_log_levels') },
    { value: 'error', label: t('log_level_error') },
    { value: 'warn', label: t('log_level_warning') },
    { value: 'info', label: t('log_level_info') },
    { value: 'debug', label: t('log_level_debug') },
  ];
  return (
    <div className={styles.toolbar}>
      <Select
        aria-label={t('log_level')}
        className={styles.level}
        options={levels}
        value={props.level}
        onChange={props.onLevelChange}
      />
      <Input
        className={styles.search}
        placeholder={t('search_logs')}
        aria-label={t('search_logs')}
        value={props.search}
        onChange={(event) => props.onSearchChange(event.target.value)}
      />
      <Checkbox checked={props.isAutoScrolling} onChange={(event) => props.onAutoScrollChange(event.target.checked)}>
        {t('auto_scroll')}
      </Checkbox>
      <output className={styles.count}>{t('log_entry_count', props.shownCount, props.count)}</output>
    </div>
  );
}
