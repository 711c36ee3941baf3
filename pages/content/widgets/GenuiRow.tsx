import { Col, Row } from 'antd';
import clsx from 'clsx';
import type { WidgetProps } from './widget-props.ts';

interface RowProps extends WidgetProps {
  /** In a message it is a text, and a row always wraps. */
  readonly wrap?: boolean | string;
}

export function GenuiRow({ wrap = true, className, children }: RowProps) {
  const isFixed = wrap === false;
  return (
    <Row gutter={[12, 12]} wrap={!isFixed} className={clsx('genui-row', isFixed && 'genui-row-nowrap', className)}>
      {children}
    </Row>
  );
}

interface ColProps extends WidgetProps {
  /** Of 24. */
  readonly span?: number | string;
}

export function GenuiCol({ span = 12, className, children }: ColProps) {
  return (
    <Col span={Number(span) || 12} className={clsx('genui-col', className)}>
      {children}
    </Col>
  );
}
