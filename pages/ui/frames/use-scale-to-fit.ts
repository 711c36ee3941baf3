import { useEffect, useRef, useState } from 'react';

interface ScaleOptions {
  /** Which side of the box the stage must fit into. */
  readonly mode?: 'fit' | 'width' | 'height';
  readonly targetWidth?: number;
  readonly targetHeight?: number;
  readonly minScale?: number;
  readonly maxScale?: number;
}

/** How far a stage of fixed size is scaled to fill its box. */
export function useScaleToFit<Box extends HTMLElement = HTMLDivElement>({
  mode = 'fit',
  targetWidth = 1280,
  targetHeight = 720,
  minScale = 0.1,
  maxScale = 2,
}: ScaleOptions = {}) {
  const containerRef = useRef<Box>(null);
  const [scale, setScale] = useState(1);

  useEffect(() => {
    const container = containerRef.current;
    if (!container) return;
    // It tells the first size as well.
    const observer = new ResizeObserver(([entry]) => {
      const { width, height } = entry?.contentRect ?? { width: 0, height: 0 };
      if (!width && !height) return;
      const [byWidth, byHeight] = [width / targetWidth, height / targetHeight];
      const wanted = { fit: Math.min(byWidth, byHeight), width: byWidth, height: byHeight }[mode];
      setScale(Math.min(Math.max(wanted || 1, minScale), maxScale));
    });
    observer.observe(container);
    return () => observer.disconnect();
  }, [mode, targetWidth, targetHeight, minScale, maxScale]);

  return { containerRef, scale };
}
