import clsx from 'clsx';
import type { CSSProperties } from 'react';
import { webAddress } from '#pages/base/web-address.ts';
import { SafeIframe } from '#pages/ui/SafeIframe.tsx';
import { useScaleToFit } from '#pages/ui/use-scale-to-fit.ts';
import styles from './IframeDisplay.module.css';

interface IframeDisplayProps {
  readonly src?: string;
  readonly className?: string;
  /** The side of its place that the page is fitted to. */
  readonly scaleMode?: 'width' | 'height';
  /** The size for which the site is laid out. */
  readonly targetWidth?: number;
  readonly targetHeight?: number;
  readonly rounded?: boolean;
  readonly border?: boolean;
  /** The site fills its place in its own size. */
  readonly fullHeight?: boolean;
}

/** A website as it looks on a large screen, scaled into its place. Only addresses of the web are shown. */
export function IframeDisplay({
  src,
  className,
  scaleMode = 'width',
  targetWidth = 1280,
  targetHeight = 720,
  rounded = true,
  border = true,
  fullHeight = false,
}: IframeDisplayProps) {
  const { containerRef, scale } = useScaleToFit({ mode: scaleMode, targetWidth, targetHeight });
  const address = webAddress(src);
  // A page of our own origin could reach the bridge through its parent.
  if (!address || new URL(address).origin === location.origin) return src;
  const size = fullHeight ? undefined : { width: targetWidth, height: targetHeight, scale };
  return (
    <div
      ref={containerRef}
      className={clsx(
        styles.place,
        !fullHeight && styles[scaleMode],
        rounded && styles.rounded,
        border && styles.border,
        className,
      )}
      style={{ '--local-ratio': targetWidth / targetHeight } as CSSProperties}
    >
      <SafeIframe
        title={new URL(address).host}
        src={address}
        sandbox="allow-scripts allow-same-origin allow-forms allow-modals"
        className={styles.site}
        style={size}
      />
    </div>
  );
}
