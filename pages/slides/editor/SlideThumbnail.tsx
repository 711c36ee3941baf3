import clsx from 'clsx';
import { useEffect, useRef, useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { webAddress } from '#pages/base/web-address.ts';
import { useScaleToFit } from '#pages/ui/use-scale-to-fit.ts';
import styles from './SlideThumbnail.module.css';

interface SlideThumbnailProps {
  readonly slideUrl: string;
  readonly slideNumber: number;
  /** Each one brings another page to the same address. */
  readonly deployments: number;
  readonly isActive: boolean;
  readonly onClick: () => void;
}

export const twoDigits = (value: number): string => String(value).padStart(2, '0');

export function SlideThumbnail({ slideUrl, slideNumber, deployments, isActive, onClick }: SlideThumbnailProps) {
  const { containerRef, scale } = useScaleToFit({ maxScale: 1 });
  const [isLoaded, setIsLoaded] = useState(false);
  const page = useRef<HTMLIFrameElement>(null);
  // Without a domain the address would lead to a page of ours, which takes the bridge from its parent.
  const address = webAddress(slideUrl);
  useEffect(() => {
    // The old page stays until the new one is there.
    if (deployments > 0 && page.current && address) page.current.src = address;
  }, [deployments, address]);
  const name = `${t('ppt_sidebar_slide')} ${slideNumber}`;
  return (
    <div ref={containerRef} className={clsx(styles.slide, isActive && styles.active)}>
      <iframe
        ref={page}
        inert
        title={name}
        src={address}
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
