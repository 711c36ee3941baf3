import clsx from 'clsx';
import type { ViewerFile } from '#pages/content/viewer-file.ts';
import { moveByArrowKey } from '#pages/ui/tabs/move-by-arrow-key.ts';
import styles from './DeliveryThumbnails.module.css';

export interface DeliveredFile extends ViewerFile {
  readonly file_path: string;
}

interface DeliveryThumbnailsProps {
  readonly files: readonly DeliveredFile[];
  readonly shown: DeliveredFile;
  readonly isVideo: boolean;
  readonly onShow: (path: string) => void;
}

/** Small pictures of all that was delivered together; a click shows one large. */
export function DeliveryThumbnails({ files, shown, isVideo, onShow }: DeliveryThumbnailsProps) {
  return (
    <div className={styles.row}>
      {files.map(({ file_path: path, file_name: name, file_url: url }) => (
        <button
          key={path}
          type="button"
          title={name}
          aria-label={name}
          aria-current={path === shown.file_path}
          className={clsx(styles.thumbnail, path === shown.file_path && styles.shown)}
          onClick={() => onShow(path)}
          onKeyDown={moveByArrowKey}
        >
          {isVideo ? (
            <video src={url} muted playsInline preload="metadata" tabIndex={-1} />
          ) : (
            <img src={url} alt="" draggable={false} referrerPolicy="no-referrer" />
          )}
        </button>
      ))}
    </div>
  );
}
