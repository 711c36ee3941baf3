import { Image } from 'antd';
import styles from './ImageViewer.module.css';
import type { ViewerFile } from './viewer-file.ts';

interface ImageViewerProps {
  readonly file: ViewerFile;
  /** Whether a click shows the picture large. */
  readonly preview?: boolean;
  readonly onError?: () => void;
}

/** A picture as large as its box allows. */
export function ImageViewer({ file, preview = false, onError }: ImageViewerProps) {
  return (
    <Image
      src={file.file_url}
      alt={file.file_name}
      preview={preview && { cover: false }}
      rootClassName={styles.box}
      className={styles.image}
      loading="lazy"
      referrerPolicy="no-referrer"
      onError={onError}
    />
  );
}
