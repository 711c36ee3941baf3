import clsx from 'clsx';
import { memo, type ReactElement } from 'react';
import { getFileType } from '#pages/base/files/file-kind.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { formatSize } from '#pages/base/formatting/format-number.ts';
import { t } from '#pages/base/translate.ts';
import { UploadStatus } from '#pages/core/store/slices/upload-slice.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { getFileTypeIcon } from '#pages/icons/file-type-icons.tsx';
import { RetryIcon } from '#pages/icons/viewer-icons.tsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import styles from './UploadFileDisplay.module.css';

interface UploadFileDisplayProps {
  readonly fileName: string;
  readonly fileSize?: number;
  readonly status?: UploadStatus;
  /** Percent. */
  readonly progress?: number;
  readonly handleClearFile: () => void;
  /** Offered for a file whose upload failed. */
  readonly handleRetry?: () => void;
  readonly showStatus?: boolean;
  readonly iconSize?: number;
  readonly iconWrapperSize?: number;
  /** Takes the place of the icon, such as a small picture. */
  readonly iconNode?: ReactElement;
}

/** One attached file and how far its upload has come. */
export const UploadFileDisplay = memo(function UploadFileDisplay(props: UploadFileDisplayProps) {
  const { fileName, fileSize, status, progress = 0, handleRetry, showStatus = true } = props;
  const { iconSize = 24, iconWrapperSize = 36 } = props;
  // All bytes may be there before the file has its address.
  const isComplete = status === UploadStatus.DONE;
  const isGone = status === UploadStatus.GONE;
  const hasFailed = isGone || status === UploadStatus.RETRY;
  const type = getFileType(fileName);
  const { icon, color } = getFileTypeIcon(type, type === FileType.IMAGE ? iconWrapperSize : iconSize);

  return (
    <div className={clsx(styles.card, (isComplete || hasFailed) && styles.settled)} title={fileName}>
      {!isComplete && !hasFailed && <div className={styles.fill} style={{ width: `${progress}%` }} />}
      <span
        className={styles.tile}
        style={{ width: iconWrapperSize, height: iconWrapperSize, background: props.iconNode ? undefined : color }}
      >
        {props.iconNode ?? icon}
      </span>
      <span className={styles.text}>
        <span className={styles.name}>{fileName}</span>
        <span className={clsx(styles.state, hasFailed && styles.failed)}>
          {hasFailed ? t(isGone ? 'attached_file_gone' : 'toast_upload_fail') : fileSize ? formatSize(fileSize) : null}
          {!isComplete && !hasFailed && showStatus && (
            <>
              {' · '}
              <Spinner size={12} /> {progress}%
            </>
          )}
        </span>
      </span>
      {hasFailed && !isGone && handleRetry && (
        <button type="button" className={styles.action} aria-label={t('retry_upload', fileName)} onClick={handleRetry}>
          <RetryIcon size={16} />
        </button>
      )}
      <button
        type="button"
        className={styles.action}
        aria-label={t('remove_file', fileName)}
        onClick={props.handleClearFile}
      >
        <SmallCloseIcon />
      </button>
    </div>
  );
});
