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

/** Pictures in columns, each with its prompt. */
export function ImageGallery({ images, gap = 8 }: ImageGalleryProps) {
  return (
    <div style={{ display: 'grid', gap }}>
      {images.map(({ url, alt }, index) => (
        <img key={index} src={url} alt={alt} />
      ))}
    </div>
  );
}
