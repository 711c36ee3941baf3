import type { CSSProperties } from 'react';

interface LongTextProps {
  readonly children: string;
  readonly className?: string;
  readonly style?: CSSProperties;
}

/** Plain text of any length, with its blanks and line breaks; what is out of view costs nothing. It may grow. */
export function LongText({ children, className, style }: LongTextProps) {
  return (
    <span className={className} style={{ whiteSpace: 'pre-wrap', ...style }}>
      {children}
    </span>
  );
}
