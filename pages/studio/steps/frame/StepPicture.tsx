import { useState } from 'react';
import { smallerPicture, webAddress } from '#pages/base/addresses/web-address.ts';
import { ImageWithFallback } from '#pages/ui/pictures/ImageWithFallback.tsx';
import styles from './StepPicture.module.css';

interface StepPictureProps {
  readonly address: string;
  readonly alt: string;
  /** How wide it is loaded, in pixels. Where no smaller picture can be had, the picture itself is loaded. */
  readonly width: number;
  readonly className?: string;
}

/** A picture of the web or of the chat's workspace, no larger than its place needs. */
export function StepPicture({ address, alt, width, className }: StepPictureProps) {
  const [plain, setPlain] = useState<string>();
  if (!webAddress(address)) return address;
  const src = plain === address ? address : smallerPicture(address, width);
  return (
    <ImageWithFallback
      src={src}
      alt={alt}
      containerClassName={styles.box}
      className={className}
      onError={() => setPlain(address)}
    />
  );
}
