import type { CSSProperties, ReactNode } from 'react';

interface PictureProps {
  /** Width and height of the view box; one number for a square. */
  readonly box: number | readonly [width: number, height: number];
  /** Width and height in pixels; the box's own when left out. */
  readonly size?: number;
  readonly width?: number | string;
  readonly height?: number | string;
  readonly className?: string;
  readonly style?: CSSProperties;
  readonly children: ReactNode;
}

/** The frame of every icon and picture. It only decorates: the control around it carries the name. */
export function Picture({ box, size, width, height, className, style, children }: PictureProps) {
  const [boxWidth, boxHeight] = typeof box === 'number' ? [box, box] : box;
  return (
    <svg
      width={size ?? width ?? boxWidth}
      height={size ?? height ?? boxHeight}
      viewBox={`0 0 ${boxWidth} ${boxHeight}`}
      fill="none"
      className={className}
      style={style}
      aria-hidden="true"
    >
      {children}
    </svg>
  );
}
