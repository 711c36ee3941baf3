import { getFileType } from '#pages/base/files/file-kind.ts';
import { baseName, isAbsolutePath } from '#pages/base/files/file-path.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { t } from '#pages/base/translate.ts';
import { downloadTaskFile } from '#pages/chat/results/download-task-file.ts';
import { isServiceFile } from '#pages/chat/results/stored-file-url.ts';
import { openLocalFile, showInFolder } from '#pages/core/files/open-local-file.ts';
import { fileTypePictures } from '#pages/icons/file-type-pictures.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { useChatSurroundings } from '../chat-surroundings.ts';
import { localPath } from '../links/local-path.ts';
import type { ViewerFile } from '../viewer-file.ts';
import styles from './FileNotice.module.css';

interface FileNoticeProps {
  readonly file: ViewerFile;
  /** Why the file is not shown. */
  readonly text: string;
  readonly detail?: string;
  /** For what may go better the next time. */
  readonly onRetry?: () => void;
}

/** Stands in place of a file that cannot be shown, and leads on to where it can. */
export function FileNotice({ file, text, detail, onRetry }: FileNoticeProps) {
  const { folder } = useChatSurroundings();
  const path = pathOnThisMachine(file, folder);
  const name = baseName(file.file_name);
  return (
    <div className={styles.notice}>
      <span aria-hidden className={styles.picture}>
        {fileTypePictures[getFileType(name)] ?? fileTypePictures[FileType.UNKNOWN]}
      </span>
      <strong className={styles.name}>{name}</strong>
      <p role="alert">{text}</p>
      {detail && <p className={styles.detail}>{detail}</p>}
      <div className={styles.ways}>
        {onRetry && (
          <Button variant="grayOutline" onClick={onRetry}>
            {t('retry_now')}
          </Button>
        )}
        {path ? (
          <>
            <Button variant="black" onClick={() => openLocalFile(path)}>
              {t('file_open')}
            </Button>
            <Button variant="black" onClick={() => showInFolder(path)}>
              {t('file_show_in_folder')}
            </Button>
          </>
        ) : (
          file.file_url && (
            <Button variant="black" onClick={() => void downloadTaskFile(file.file_url, name)}>
              {t('download')}
            </Button>
          )
        )}
      </div>
    </div>
  );
}

function pathOnThisMachine({ file_path: path, file_url: address }: ViewerFile, folder?: string): string | undefined {
  if (!path || isServiceFile(address)) return undefined;
  const place = localPath(path, folder);
  return place && isAbsolutePath(place) ? place : undefined;
}
