import clsx from 'clsx';
import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { useScaleToFit } from '#pages/ui/frames/use-scale-to-fit.ts';
import styles from './SlideThumbnail.module.css';

interface SlideThumbnailProps {
  readonly slideUrl: string;
  readonly slideNumber: number;
  readonly isActive: boolean;
  readonly onClick: () => void;
}

export const twoDigits = (value: number): string => String(value).padStart(2, '0');

export function SlideThumbnail({ slideUrl, slideNumber, isActive, onClick }: SlideThumbnailProps) {
  const { containerRef, scale } = useScaleToFit({ maxScale: 1 });
  const [isLoaded, setIsLoaded] = useState(false);
  const name = `${t('ppt_sidebar_slide')} ${slideNumber}`;
  return (
    <div ref={containerRef} className={clsx(styles.slide, isActive && styles.active)}>
      <iframe
        inert
        title={name}
        // Without a domain the address would lead to a page of ours, which takes the bridge from its parent.
        src={webAddress(slideUrl)}
        loading="lazy"
        scrolling="no"
        sandbox="allow-scripts allow-same-origin"
        className={clsx(styles.page, !isLoaded && styles.waiting)}
        style={{ scale: scale + 0.01 }}
        onLoad={() => setIsLoaded(true)}
      />
      <span className={styles.number}>{twoDigits(slideNumber)}</span>
      <button type="button" aria-label={name} aria-current={isActive} className={styles.cover} onClick={onClick} />
    </div>
  );
}
