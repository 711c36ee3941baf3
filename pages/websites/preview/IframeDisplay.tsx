import clsx from 'clsx';
import type { CSSProperties } from 'react';
import { webAddress } from '#pages/base/addresses/web-address.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { SafeIframe } from '#pages/ui/frames/SafeIframe.tsx';
import { useScaleToFit } from '#pages/ui/frames/use-scale-to-fit.ts';
import { ElementInstruction } from './ElementInstruction.tsx';
import styles from './IframeDisplay.module.css';
import { type ElementPicking, useElementPicker } from './use-element-picker.ts';

interface IframeDisplayProps extends ElementPicking {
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

/**
 * A website as it looks on a large screen, scaled into its place. Only addresses of the web are shown. While its
 * elements can be picked it has its own size, and takes instructions for the one that is picked.
 */
export function IframeDisplay({
  src,
  className,
  scaleMode = 'width',
  targetWidth = 1280,
  targetHeight = 720,
  rounded = true,
  border = true,
  fullHeight = false,
  ...picking
}: IframeDisplayProps) {
  const { enableHighlight = false } = picking;
  const { containerRef, scale } = useScaleToFit({ mode: scaleMode, targetWidth, targetHeight });
  const { frame, tellState } = useElementPicker(picking);
  const picked = useAppSelector(({ editMode }) =>
    enableHighlight && editMode.webEditModeOpen ? editMode.clickedNode : null,
  );
  const address = webAddress(src);
  // A page of our own origin could reach the bridge through its parent.
  if (!address || new URL(address).origin === location.origin) return src && <span>{src}</span>;
  const isUnscaled = fullHeight || enableHighlight;
  const size = isUnscaled ? undefined : { width: targetWidth, height: targetHeight, scale };
  return (
    <div
      ref={containerRef}
      className={clsx(
        styles.place,
        !isUnscaled && styles[scaleMode],
        rounded && styles.rounded,
        border && !enableHighlight && styles.border,
        className,
      )}
      style={{ '--local-ratio': targetWidth / targetHeight } as CSSProperties}
    >
      <SafeIframe
        ref={frame}
        title={new URL(address).host}
        src={address}
        sandbox="allow-scripts allow-same-origin allow-forms allow-modals"
        className={styles.site}
        style={size}
        onIframeLoad={tellState}
      />
      {picked && <ElementInstruction element={picked} address={address} />}
    </div>
  );
}
