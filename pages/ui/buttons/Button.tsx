import clsx from 'clsx';
import type { ComponentProps, MouseEvent } from 'react';
import { Spinner } from '../loading/Spinner.tsx';
import { useTrailingCall } from './use-trailing-call.ts';
import './Button.css';

export type ButtonVariant =
  | 'black'
  | 'gray'
  | 'white'
  | 'red'
  | 'redText'
  | 'blueText'
  | 'grayOutline'
  | 'redOutline'
  | 'blue'
  | 'deepGray';

export interface ButtonProps extends ComponentProps<'button'> {
  readonly variant?: ButtonVariant;
  readonly loading?: boolean;
}

const CLICK_WAIT = 300;

/** The text button. Clicks in quick succession count as one, which arrives 300 ms after the last of them. */
export function Button({ variant, children, onClick, className, disabled, loading, ...rest }: ButtonProps) {
  const isInactive = disabled || loading;
  const deliver = useTrailingCall(CLICK_WAIT);
  // The click belongs to the handler of its moment: a later one may answer another question.
  const click = (event: MouseEvent<HTMLButtonElement>) => deliver(() => onClick?.(event));

  return (
    <button
      {...rest}
      className={clsx('button', variant, className, isInactive && 'disabled')}
      disabled={isInactive}
      onClick={isInactive ? undefined : click}
    >
      {loading ? (
        <span className="button-loading">
          <Spinner size={16} />
          {children}
        </span>
      ) : (
        children
      )}
    </button>
  );
}
