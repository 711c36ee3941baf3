import { Tag } from 'antd';
import clsx from 'clsx';
import type { ReactNode } from 'react';
import { MessageImage } from '../pictures/MessageImage.tsx';
import type { WidgetProps } from './widget-props.ts';

type Sizes = Readonly<Record<string, readonly [font: number, line: number]>>;

const TITLE_SIZES: Sizes = { xs: [16, 24], sm: [20, 28], md: [24, 32], lg: [30, 40], xl: [38, 48] };
const TEXT_SIZES: Sizes = { xs: [12, 20], sm: [14, 22], md: [16, 24], lg: [20, 28], xl: [24, 32] };
const WEIGHTS: Readonly<Record<string, number>> = { normal: 400, medium: 500, semibold: 600, bold: 700 };

function sizeStyle(sizes: Sizes, size: string) {
  const [font, line] = sizes[size] ?? sizes.md ?? [];
  return { fontSize: font, lineHeight: `${line}px` };
}

interface TitleProps extends WidgetProps {
  readonly size?: string;
  readonly color?: string;
}

export function GenuiTitle({ size = 'md', color, className, children }: TitleProps) {
  return (
    <h1 className={clsx('genui-title', className)} style={{ ...sizeStyle(TITLE_SIZES, size), color }}>
      {children}
    </h1>
  );
}

interface TextProps extends WidgetProps {
  readonly size?: string;
  readonly weight?: string;
}

export function GenuiText({ size = 'md', weight = 'normal', className, children }: TextProps) {
  return (
    <div
      className={clsx('genui-text', className)}
      style={{ ...sizeStyle(TEXT_SIZES, size), fontWeight: WEIGHTS[weight] ?? WEIGHTS.normal }}
    >
      {children}
    </div>
  );
}

interface ImageProps extends WidgetProps {
  readonly src?: string;
  readonly alt?: string;
}

export function GenuiImage({ src, alt, className }: ImageProps) {
  return (
    <div className="genui-image-wrapper">
      <MessageImage src={src} alt={alt} className={clsx('genui-image', className)} />
    </div>
  );
}

interface TagProps extends WidgetProps {
  readonly color?: string;
  readonly icon?: ReactNode;
}

export function GenuiTag({ color, icon, className, children }: TagProps) {
  return (
    <Tag color={color} icon={icon} className={clsx('genui-tag', className)}>
      {children}
    </Tag>
  );
}

/** Its styles turn what stands inside into a gallery of designs. */
export function GenuiDesignSelect({ className, children }: WidgetProps) {
  return <div className={clsx('genui-design-select', className)}>{children}</div>;
}
