import { Image } from 'antd';
import styles from './ImageViewer.module.css';
import type { ViewerFile } from '../viewer-file.ts';
import { isLight } from './is-light.ts';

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
      onLoadCapture={({ target }) => {
        const picture = target as HTMLImageElement;
        giveSize(picture);
        picture.classList.toggle(styles.light ?? '', isLight(picture));
      }}
      onError={onError}
    />
  );
}

/** A drawing that names no size of its own has none in a box that follows its content. */
function giveSize(picture: HTMLImageElement): void {
  picture.style.setProperty('--local-ratio', String(picture.naturalWidth / picture.naturalHeight));
  if (picture.width === 0) picture.style.width = `${picture.naturalWidth}px`;
}
