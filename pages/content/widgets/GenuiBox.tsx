import clsx from 'clsx';
import type { CSSProperties } from 'react';
import type { WidgetProps } from './widget-props.ts';

interface GenuiBoxProps extends WidgetProps {
  readonly direction?: string;
  readonly radius?: string;
  readonly maxWidth?: string;
  /** As HTML spells it. */
  readonly maxwidth?: string;
  readonly style?: CSSProperties;
}

const RADII: Readonly<Record<string, number | string>> = {
  '2xs': 2,
  xs: 4,
  sm: 6,
  md: 8,
  lg: 12,
  xl: 16,
  '2xl': 20,
  '3xl': 24,
  '4xl': 28,
  full: 9999,
  '100%': '50%',
};

/** Lays its contents in a row or a column. */
export function GenuiBox(props: GenuiBoxProps) {
  const { direction = 'row', radius = 'none', maxwidth, maxWidth = maxwidth, className, style, children } = props;
  const largest = maxWidth && (maxWidth.endsWith('px') ? maxWidth : `${maxWidth}px`);
  return (
    <div
      className={clsx(
        'genui-box',
        `genui-box-${direction}`,
        radius !== 'none' && `genui-box-radius-${radius}`,
        maxWidth && `genui-box-share genui-box-maxwidth-${maxWidth}`,
        className,
      )}
      style={{ ...style, borderRadius: RADII[radius] ?? style?.borderRadius, maxWidth: largest || style?.maxWidth }}
    >
      {children}
    </div>
  );
}
