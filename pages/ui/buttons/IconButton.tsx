import type { TooltipProps } from 'antd';
import clsx from 'clsx';
import type { MouseEventHandler, ReactNode } from 'react';
import { Hint } from '../hints/Hint.tsx';
import styles from './IconButton.module.css';

export interface IconButtonProps {
  /** The hint of the button. A text also names the button to screen readers. */
  readonly tip?: ReactNode;
  /** Names the button where the tip is empty or more than a text. */
  readonly label?: string;
  readonly children?: ReactNode;
  /** Without a handler the control is a plain box, for a menu trigger or a close area that is a button itself. */
  readonly onClick?: MouseEventHandler<HTMLElement>;
  readonly className?: string;
  readonly placement?: TooltipProps['placement'];
  readonly tipClassName?: string;
  readonly tipOpen?: boolean;
  readonly disabled?: boolean;
  /** For a button that switches something on and off. */
  readonly isPressed?: boolean;
  /** Class that sets the corner radius, 8 px without one. */
  readonly borderRadius?: string;
}

/** A clickable box around an icon, with a dark hint. */
export function IconButton(props: IconButtonProps) {
  const { tip, label, children, onClick, disabled } = props;
  if (!children) return null;

  const name = label ?? (typeof tip === 'string' && tip ? tip : undefined);
  const className = clsx(
    styles.box,
    disabled && styles.disabled,
    props.borderRadius ?? styles.rounded,
    props.className,
  );
  return (
    <Hint text={tip} placement={props.placement} open={props.tipOpen} className={props.tipClassName}>
      {onClick ? (
        // A disabled button would swallow the pointer, and its hint with it.
        <button
          type="button"
          aria-label={name}
          aria-disabled={disabled}
          aria-pressed={props.isPressed}
          className={className}
          onClick={disabled ? undefined : onClick}
        >
          {children}
        </button>
      ) : (
        <span role={name ? 'img' : undefined} aria-label={name} className={className}>
          {children}
        </span>
      )}
    </Hint>
  );
}
