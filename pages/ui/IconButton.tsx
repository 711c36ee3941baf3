import { Tooltip, type TooltipProps } from 'antd';
import clsx from 'clsx';
import type { MouseEventHandler, ReactNode } from 'react';
import { useLayer } from './LayerProvider.tsx';
import styles from './IconButton.module.css';
import './IconTip.css';

export interface IconButtonProps {
  /** The hint under the pointer. A text also names the button to screen readers. */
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
  /** Class that sets the corner radius, 8 px without one. */
  readonly borderRadius?: string;
}

/** A clickable box around an icon, with a dark hint under the pointer. */
export function IconButton(props: IconButtonProps) {
  const { tip, label, children, onClick, placement = 'top', tipOpen, disabled } = props;
  const zIndex = useLayer('tooltip');
  if (!children) return null;

  const name = label ?? (typeof tip === 'string' && tip ? tip : undefined);
  const className = clsx(
    styles.box,
    disabled && styles.disabled,
    props.borderRadius ?? styles.rounded,
    props.className,
  );
  return (
    <Tooltip
      // A tip that turns into another text starts afresh, closed.
      key={typeof tip === 'string' ? tip : 'rich'}
      title={tip}
      placement={placement}
      zIndex={zIndex}
      arrow={false}
      open={tipOpen}
      classNames={{ root: clsx('icon-button-tooltip', props.tipClassName) }}
    >
      {onClick ? (
        // A disabled button would swallow the pointer, and its hint with it.
        <button
          type="button"
          aria-label={name}
          aria-disabled={disabled}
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
    </Tooltip>
  );
}
