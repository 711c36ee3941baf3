import clsx from 'clsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import { useMessageAround } from '../markdown/message-context.ts';
import { contentsOf, isTag, type WidgetProps } from './widget-props.ts';

interface CardProps extends WidgetProps {
  readonly title?: string;
}

const isItem = (child: unknown) => isTag(child as never, 'genui-li-item');

/** A card with a heading, and a list or any other content. */
export function GenuiCard({ title, children }: CardProps) {
  const { isFinished } = useMessageAround();
  const contents = contentsOf(children);
  if (contents.length === 0 && !isFinished) return <GenuiCardSkeleton title={title} isLoading />;
  const hasItems = contents.some(isItem);
  return (
    // Long cards scroll, also by keyboard.
    // oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex
    <section className="genui-card" aria-label={title} tabIndex={0}>
      {title && <h3 className="genui-card__title">{title}</h3>}
      {hasItems ? (
        <ul className="genui-card__items">{contents}</ul>
      ) : (
        <div className="genui-card__content">{children}</div>
      )}
    </section>
  );
}

interface ListItemProps extends WidgetProps {
  readonly heading?: string;
}

export function GenuiListItem({ heading, className, children }: ListItemProps) {
  const contents = contentsOf(children);
  return (
    <li className={clsx('genui-card__item', heading && 'genui-card__item--heading', className)}>
      {heading && <strong>{heading}</strong>}
      {contents.some(isItem) ? <ul className="genui-card__item--nested">{contents}</ul> : children}
    </li>
  );
}

interface SkeletonProps {
  readonly title?: string;
  readonly isLoading?: boolean;
}

/** Stands for a card of which only the beginning has arrived. */
export function GenuiCardSkeleton({ title, isLoading = false }: SkeletonProps) {
  return (
    <div className="genui-card">
      {title && <h3 className="genui-card__title">{title}</h3>}
      {isLoading && (
        <div className="genui-skeleton">
          <span className="genui-skeleton__spinner">
            <Spinner size={16} />
          </span>
          <span className="genui-skeleton__bar" style={{ width: '100%' }} />
          <span className="genui-skeleton__bar" style={{ width: '95%' }} />
          <span className="genui-skeleton__bar" style={{ width: '88%' }} />
        </div>
      )}
    </div>
  );
}
