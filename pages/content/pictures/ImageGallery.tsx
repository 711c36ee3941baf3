import { useMemo } from 'react';
import { t } from '#pages/base/translate.ts';
import { ImageWithFallback } from '#pages/ui/pictures/ImageWithFallback.tsx';
import styles from './ImageGallery.module.css';

interface GalleryImage {
  /** Without one the picture is still to come: its place shows the prompt. */
  readonly url?: string;
  readonly alt?: string;
  readonly prompt?: string;
}

interface ImageGalleryProps {
  readonly images: readonly GalleryImage[];
  readonly column?: number;
  /** Pixels between two pictures. */
  readonly gap?: number;
}

/** Pictures in columns, filled row by row, each with its prompt. */
export function ImageGallery({ images, column = 2, gap = 8 }: ImageGalleryProps) {
  const columns = useMemo(() => {
    const count = Math.max(1, Math.min(column, images.length));
    return Array.from({ length: count }, (_, place) => images.filter((_image, index) => index % count === place));
  }, [images, column]);
  return (
    <div className={styles.gallery} style={{ gap }}>
      {columns.map((tiles, place) => (
        <div key={place} className={styles.column} style={{ gap }}>
          {tiles.map((image, index) => (
            <Tile key={index} {...image} />
          ))}
        </div>
      ))}
    </div>
  );
}

function Tile({ url, alt, prompt }: GalleryImage) {
  const text = prompt || alt;
  if (!url)
    return (
      <div className={styles.awaited}>
        <div className={styles.text}>{t('image_prompt', text ?? '')}</div>
      </div>
    );
  return (
    <div className={styles.tile}>
      <ImageWithFallback src={url} alt={alt} containerClassName={styles.box} className={styles.image} />
      {text && (
        // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- A long prompt is scrolled by keyboard.
        <div className={styles.prompt} tabIndex={0}>
          <div className={styles.text}>{text}</div>
        </div>
      )}
    </div>
  );
}
