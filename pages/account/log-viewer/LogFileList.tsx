import clsx from 'clsx';
import type { LogFileInfo } from '#contract/bridge/log-viewer.ts';
import { getLanguage } from '#pages/base/language.ts';
import { t } from '#pages/base/translate.ts';
import type { Loaded } from '#pages/core/use-loaded.ts';
import { LogRefreshIcon } from '#pages/icons/viewer-icons.tsx';
import { FileDocumentIcon } from '#pages/icons/file-type-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { formatLogSize } from './format-log-size.ts';
import styles from './LogViewer.module.css';

interface LogFileListProps {
  readonly files: Loaded<readonly LogFileInfo[]>;
  readonly selectedPath: string | undefined;
  readonly onSelect: (path: string) => void;
  readonly onRefresh: () => void;
}

export function LogFileList({ files, selectedPath, onSelect, onRefresh }: LogFileListProps) {
  return (
    <aside className={styles.files}>
      <header className={styles.head}>
        <h1>{t('log_files')}</h1>
        <IconButton tip={t('log_viewer_refresh')} placement="bottom" onClick={onRefresh}>
          <LogRefreshIcon />
        </IconButton>
      </header>
      {files.state === 'failed' && <LoadFailure onRetry={files.reload} />}
      {files.data?.length === 0 && <p className={styles.empty}>{t('no_log_files')}</p>}
      <ul className={styles.fileList}>
        {files.data?.map(({ name, path, size, modifiedTime }) => (
          <li key={path}>
            <button
              type="button"
              className={clsx(styles.file, path === selectedPath && styles.selected)}
              aria-current={path === selectedPath ? 'true' : undefined}
              onClick={() => onSelect(path)}
            >
              <FileDocumentIcon size={20} />
              <span className={styles.name} title={name}>
                {name}
              </span>
              <span className={styles.facts}>
                <span>{formatLogSize(size)}</span>
                <time dateTime={modifiedTime}>{new Date(modifiedTime).toLocaleString(getLanguage())}</time>
              </span>
            </button>
          </li>
        ))}
      </ul>
    </aside>
  );
}
