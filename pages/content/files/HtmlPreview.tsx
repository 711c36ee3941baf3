import type { CSSProperties } from 'react';
import { useScaleToFit } from '#pages/ui/use-scale-to-fit.ts';
import { ServedPage } from '../ServedPage.tsx';
import styles from './HtmlPreview.module.css';

interface HtmlPreviewProps {
  readonly title: string;
  readonly text: string;
}

/** A page at the size for which it was made, scaled to the width of its place. */
export function HtmlPreview({ title, text }: HtmlPreviewProps) {
  const { containerRef, scale } = useScaleToFit({ mode: 'width' });
  return (
    <div ref={containerRef} className={styles.place} style={{ '--local-scale': scale } as CSSProperties}>
      <ServedPage title={title} text={text} className={styles.page} />
    </div>
  );
}
