import { useEffect, useState, type RefObject } from 'react';
import { useHasComeIntoView } from '#pages/ui/scrolling/use-has-come-into-view.ts';
import { sanitizeMermaid } from '../code/sanitize-mermaid.ts';
import { drawDiagram, type DiagramPicture } from './draw-diagram.ts';

interface Drawn {
  readonly picture?: DiagramPicture;
  readonly hasFailed: boolean;
}

const NEAR = '600px';

/** The picture of a diagram, drawn when its text is complete and its place comes near the view. */
export function useDiagram(
  code: string,
  isDark: boolean,
  isOpen: boolean,
  place: RefObject<HTMLElement | null>,
): Drawn {
  const isNear = useHasComeIntoView(place, NEAR);
  const [drawn, setDrawn] = useState<Drawn>({ hasFailed: false });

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
