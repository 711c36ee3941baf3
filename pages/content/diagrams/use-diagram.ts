import { useEffect, useState, type RefObject } from 'react';
import { sanitizeMermaid } from '../code/sanitize-mermaid.ts';
import { drawDiagram, type DiagramPicture } from './draw-diagram.ts';

interface Drawn {
  readonly picture?: DiagramPicture;
  readonly hasFailed: boolean;
}

const NEAR = { scrollMargin: '600px' };

/** The picture of a diagram, drawn when its text is complete and its place comes near the view. */
export function useDiagram(
  code: string,
  isDark: boolean,
  isOpen: boolean,
  place: RefObject<HTMLElement | null>,
): Drawn {
  const [isNear, setIsNear] = useState(false);
  const [drawn, setDrawn] = useState<Drawn>({ hasFailed: false });

  useEffect(() => {
    if (isNear || !place.current) return undefined;
    const observer = new IntersectionObserver((entries) => {
      if (entries.some(({ isIntersecting }) => isIntersecting)) setIsNear(true);
    }, NEAR);
    observer.observe(place.current);
    return () => observer.disconnect();
  }, [place, isNear]);

  useEffect(() => {
    if (isOpen || !isNear) return undefined;
    let isLate = false;
    drawDiagram({ code: sanitizeMermaid(code), isDark }).then(
      (picture) => {
        if (!isLate) setDrawn({ picture, hasFailed: false });
      },
      (error: unknown) => {
        console.error('Mermaid render error:', error);
        if (!isLate) setDrawn({ hasFailed: true });
      },
    );
    return () => {
      isLate = true;
    };
  }, [code, isDark, isOpen, isNear]);
  return drawn;
}
