import type { CSSProperties, ReactNode } from 'react';
import { useScaleToFit } from '#pages/ui/frames/use-scale-to-fit.ts';
import { StoredPage } from '../stored-pages/StoredPage.tsx';
import styles from './HtmlPreview.module.css';

interface HtmlPreviewProps {
  readonly title: string;
  readonly text: string;
  readonly address: string;
}

export const HtmlPreview = (props: HtmlPreviewProps) => (
  <ScaledPage>{(className) => <StoredPage {...props} className={className} />}</ScaledPage>
);

interface ScaledPageProps {
  /** Draws the frame of the page, with this class. */
  readonly children: (className: string | undefined) => ReactNode;
}

/** A page at the size for which it was made, scaled to the width of its place. */
export function ScaledPage({ children }: ScaledPageProps) {
  const { containerRef, scale } = useScaleToFit({ mode: 'width' });
  return (
    <div ref={containerRef} className={styles.place} style={{ '--local-scale': scale } as CSSProperties}>
      {children(styles.page)}
    </div>
  );
}
