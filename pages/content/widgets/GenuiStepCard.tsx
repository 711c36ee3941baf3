import clsx from 'clsx';
import { Spinner } from '#pages/ui/loading/Spinner.tsx';
import { useMessageAround } from '../markdown/message-context.ts';
import { GenuiCol, GenuiRow } from './GenuiRow.tsx';
import { contentsOf, type WidgetProps } from './widget-props.ts';

interface StepCardProps extends WidgetProps {
  readonly title?: string;
}

const WHOLE_ROW = 24;

/** Contents side by side: one or two share the row, more scroll. */
export function GenuiStepCard({ title, className, children }: StepCardProps) {
  const { isFinished } = useMessageAround();
  const contents = contentsOf(children);
  if (contents.length === 0 && !isFinished) return <GenuiStepCardSkeleton title={title} isLoading />;
  const kind = contents.length > 2 ? 'scroll' : contents.length === 2 ? 'dual' : 'single';
  return (
    <div className={clsx('genui-stepcard', `genui-stepcard--${kind}`, className)}>
      {title && <h3 className="genui-stepcard__title">{title}</h3>}
      <GenuiRow wrap={false}>
        {contents.map((child, place) => (
          <GenuiCol key={place} span={WHOLE_ROW / Math.min(contents.length, 2)}>
            {child}
          </GenuiCol>
        ))}
      </GenuiRow>
    </div>
  );
}

interface SkeletonProps {
  readonly title?: string;
  readonly isLoading?: boolean;
}

/** Stands for a step card of which only the beginning has arrived. */
export function GenuiStepCardSkeleton({ title, isLoading = false }: SkeletonProps) {
  return (
    <div className="genui-stepcard">
      {title && <h3 className="genui-stepcard__title">{title}</h3>}
      {isLoading && (
        <div className="genui-skeleton">
          {!title && <span className="genui-skeleton__bar" style={{ width: '40%' }} />}
          <Spinner size={16} />
        </div>
      )}
    </div>
  );
}
