import clsx from 'clsx';
import type { CSSProperties } from 'react';
import type { WidgetProps } from './widget-props.ts';

export interface FormPageProps extends WidgetProps {
  readonly title?: string;
  readonly description?: string;
  /** The form shows the title itself. */
  readonly hideTitle?: boolean;
  readonly style?: CSSProperties;
}

export function GenuiFormPage({ title, description, hideTitle, className, style, children }: FormPageProps) {
  return (
    <div className={clsx('genui-form-page', className)} style={style}>
      {title && !hideTitle && <h3 className="genui-form-page-title">{title}</h3>}
      {description && <p className="genui-form-page-description">{description}</p>}
      <div className="genui-form-page-content">{children}</div>
    </div>
  );
}
