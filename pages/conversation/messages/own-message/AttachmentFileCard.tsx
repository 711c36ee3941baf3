import type { ReactNode } from 'react';
import { getFileType } from '#pages/base/files/file-kind.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import { formatSize } from '#pages/base/formatting/format-number.ts';
import { t } from '#pages/base/translate.ts';
import { DELIVERABLE_FILE_TYPES } from '#pages/core/deliverables.ts';
import { downloadByUrl } from '#pages/core/files/download.ts';
import { ViewIcon } from '#pages/icons/action-icons.tsx';
import { FileDownloadIcon } from '#pages/icons/file-icons.tsx';
import { getFileTypeIcon } from '#pages/icons/file-type-icons.tsx';
import styles from './AttachmentFileCard.module.css';

interface AttachmentFileCardProps {
  readonly file_name: string;
  readonly file_url?: string;
  /** Where the file lies on this machine. */
  readonly file_desktop_path?: string;
  readonly file_size?: number;
  /** Opens a file that the app can show; without it, and for all others, a click saves the file. */
  readonly handlePreview?: (url: string | undefined, name: string, path: string | undefined) => void;
  readonly iconSize?: number;
  readonly iconWrapperSize?: number;
  readonly iconNode?: ReactNode;
  /** Shows under the pointer what a click does. */
  readonly enableSuffix?: boolean;
}

/** A file by its name, with its kind as a picture. */
export function AttachmentFileCard(props: AttachmentFileCardProps) {
  const { file_name: name, file_url: url, file_desktop_path: path, file_size: size = 0, handlePreview } = props;
  const { iconSize = 24, iconWrapperSize = 36, iconNode, enableSuffix = false } = props;
  const type = getFileType(name);
  const { icon, color } = getFileTypeIcon(type, iconSize);
  const isPicture = type === FileType.IMAGE && url?.startsWith('http');
  const isShown = handlePreview && (!url || DELIVERABLE_FILE_TYPES.includes(type));
  const action = t(isShown ? 'view_file' : 'download_file');

  const open = () => {
    if (isShown) handlePreview(url, name, path);
    else if (url) void downloadByUrl(url, name);
  };
  return (
    <button type="button" className={`file-display ${styles.card}`} title={name} onClick={open}>
      <span
        className={styles.tile}
        style={{ width: iconWrapperSize, height: iconWrapperSize, background: isPicture ? undefined : color }}
      >
        {iconNode ?? (isPicture ? <img src={url} alt="" referrerPolicy="no-referrer" loading="lazy" /> : icon)}
      </span>
      <span className={styles.text}>
        <span className={styles.name}>{name}</span>
        {size > 0 && <span className={styles.size}>{formatSize(size)}</span>}
      </span>
      {enableSuffix && (
        <span className={styles.mark} title={action}>
          {isShown ? <ViewIcon /> : <FileDownloadIcon size={14} />}
        </span>
      )}
    </button>
  );
}
