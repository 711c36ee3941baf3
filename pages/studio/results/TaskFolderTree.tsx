import { baseName } from '#pages/base/files/file-path.ts';
import { t } from '#pages/base/translate.ts';
import { FileDownloadIcon, FileFolderIcon, FileItemIcon } from '#pages/icons/file-icons.tsx';
import { ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import type { TaskFolder } from './folder-archive.ts';
import styles from './TaskFolderTree.module.css';

type TaskFile = TaskFolder['files'][number];

export interface FolderActions {
  readonly onPreview: (file: TaskFile) => void;
  readonly onDownloadFile: (file: TaskFile) => void;
  readonly onDownloadFolder: (folder: TaskFolder, path: string) => void;
  /** By the path of a file or folder: of two folders with one name only that one. */
  readonly isDownloading: (path: string) => boolean;
}

interface TaskFolderTreeProps extends FolderActions {
  readonly folder: TaskFolder;
  /** Empty for the root, which has no row of its own. */
  readonly path?: string;
}

export function TaskFolderTree({ folder, path = '', ...actions }: TaskFolderTreeProps) {
  const { onPreview, onDownloadFile, onDownloadFolder, isDownloading } = actions;
  return (
    <ul className={styles.list}>
      {folder.files.map((file) => (
        <li key={file.file_name} className={styles.row}>
          <button type="button" className={styles.name} title={file.file_name} onClick={() => onPreview(file)}>
            <FileItemIcon />
            <span>{baseName(file.file_name)}</span>
          </button>
          <Download isRunning={isDownloading(file.file_name)} onStart={() => onDownloadFile(file)} />
        </li>
      ))}
      {Object.entries(folder.subFolders).map(([name, inner]) => {
        const innerPath = `${path}${name}/`;
        return (
          <li key={name}>
            <details open className={styles.folder}>
              <summary className={styles.row}>
                <span className={styles.name}>
                  <ChevronRightIcon size={12} className={styles.chevron} />
                  <FileFolderIcon />
                  <span>{name}</span>
                </span>
                <Download
                  isRunning={isDownloading(innerPath)}
                  name={t('download_folder_as_zip')}
                  onStart={() => onDownloadFolder(inner, innerPath)}
                />
              </summary>
              <TaskFolderTree folder={inner} path={innerPath} {...actions} />
            </details>
          </li>
        );
      })}
    </ul>
  );
}

interface DownloadProps {
  readonly isRunning: boolean;
  readonly name?: string;
  readonly onStart: () => void;
}

export function Download({ isRunning, name = t('download'), onStart }: DownloadProps) {
  return (
    <IconButton
      tip={isRunning ? t('downloading') : name}
      disabled={isRunning}
      onClick={(event) => {
        // The row around it opens or folds.
        event.preventDefault();
        onStart();
      }}
    >
      {isRunning ? <Spinner /> : <FileDownloadIcon />}
    </IconButton>
  );
}
