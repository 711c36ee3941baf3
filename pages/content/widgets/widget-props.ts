import type { Element } from 'hast';
import { Children, isValidElement, type ReactElement, type ReactNode } from 'react';

export interface WidgetProps {
  /** The element as the message wrote it. */
  readonly node?: Element;
  readonly className?: string;
  readonly children?: ReactNode;
}

type ChildProps = WidgetProps & { readonly label?: string };

/** Whether it was written with this tag. */
export const isTag = (child: ReactNode, tagName: string): boolean =>
  isValidElement<ChildProps>(child) && child.props.node?.tagName === tagName;

/** What stands directly in a widget, without the blanks between. */
export const contentsOf = (children: ReactNode): ReactNode[] =>
  Children.toArray(children).filter((child) => typeof child !== 'string' || child.trim() !== '');

interface Entry {
  readonly key: string;
  readonly label: string;
  readonly child: ReactElement;
}

/** The children with a label, each with its place among all of them. */
export function entriesOf(children: ReactNode, tagName: string, prefix: string): Entry[] {
  return Children.toArray(children).flatMap((child, place) => {
    if (!isValidElement<ChildProps>(child)) return [];
    const { label = '' } = child.props;
    return label || isTag(child, tagName) ? [{ key: `${prefix}-${place}`, label, child }] : [];
  });
}
