import clsx from 'clsx';
import { splitExtension } from '#pages/base/files/file-path.ts';
import { t } from '#pages/base/translate.ts';
import { FileFolderIcon, FileItemIcon } from '#pages/icons/file-icons.tsx';
import { ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import { Download } from '../../results/TaskFolderTree.tsx';
import { type FileEntry, formatFileSize } from './file-tree.ts';
import { MiddleEllipsisText } from './MiddleEllipsisText.tsx';
import styles from './FileTreeRow.module.css';

export interface FileAction {
  readonly isLocal: boolean;
  readonly act: (entry: FileEntry) => void;
  readonly isRunning: (path: string) => boolean;
  /** Why it has just failed. */
  readonly failureOf: (path: string) => string | undefined;
}

interface FileTreeRowProps {
  readonly id: string;
  readonly entry: FileEntry;
  readonly level: number;
  readonly className?: string;
  readonly isSelected: boolean;
  readonly isOpen: boolean;
  readonly isLoading: boolean;
  readonly isFailed: boolean;
  readonly onClick: () => void;
  readonly action?: FileAction;
}

export function FileTreeRow(props: FileTreeRowProps) {
  const { id, entry, level, isSelected, isOpen, isLoading, isFailed, onClick, action } = props;
  const { name, isFolder, size } = entry;
  const { baseName, ext } = splitExtension(name);
  const hasExtension = Boolean(ext && baseName);
  return (
    // oxlint-disable-next-line jsx-a11y/click-events-have-key-events -- the tree around it has the keys
    <div
      role="treeitem"
      id={id}
      tabIndex={-1}
      aria-level={level + 1}
      aria-selected={isSelected}
      aria-expanded={isFolder ? isOpen : undefined}
      className={clsx(styles.row, isSelected && styles.selected, props.className)}
      style={{ paddingInlineStart: 16 * level + 4 }}
      onClick={onClick}
    >
      <span className={clsx(styles.icon, isFolder && isOpen && styles.open)}>
        {isFolder ? isLoading ? <Spinner size={12} /> : <ChevronRightIcon size={12} /> : <FileItemIcon size={14} />}
      </span>
      <span className={styles.spoken}>{name}</span>
      <span aria-hidden className={styles.name}>
        <MiddleEllipsisText
          text={hasExtension ? baseName : name}
          leftSuffixCount={6}
          rightSuffixCount={2}
          tooltip={name}
        />
        {hasExtension && <span className={styles.extension}>.{ext}</span>}
      </span>
      {isFailed && <span className={styles.failed}>{t('file_tree_unreadable')}</span>}
      {!isFolder && Boolean(size) && <span className={styles.size}>{formatFileSize(size!)}</span>}
      {action && (
        // oxlint-disable-next-line jsx-a11y/click-events-have-key-events, jsx-a11y/no-static-element-interactions -- keeps clicks from the row
        <span className={styles.action} onClick={(event) => event.stopPropagation()}>
          {action.isLocal ? (
            <IconButton
              tip={t(isFolder ? 'file_open_folder' : 'file_show_in_folder')}
              onClick={() => action.act(entry)}
            >
              <FileFolderIcon size={14} />
            </IconButton>
          ) : (
            <Download
              isRunning={action.isRunning(entry.path)}
              name={action.failureOf(entry.path)}
              onStart={() => action.act(entry)}
            />
          )}
        </span>
      )}
    </div>
  );
}
