import { Tooltip, type TooltipProps, type TooltipRef } from 'antd';
import clsx from 'clsx';
import { useEffect, useRef, useState, type ReactNode } from 'react';
import { useLayer } from '../dialogs/LayerProvider.tsx';
import './IconTip.css';

interface HintProps extends Pick<TooltipProps, 'placement' | 'children'> {
  /** Without one there is no hint. */
  readonly text: ReactNode;
  /** Holds the hint open or closed. */
  readonly open?: boolean;
  readonly className?: string;
}

/** The dark hint of a button: it shows under the pointer, and when the keyboard reaches the button. */
export function Hint({ text, placement = 'top', open, className, children }: HintProps) {
  const zIndex = useLayer('tooltip');
  const tooltip = useRef<TooltipRef>(null);
  // When the text changes, the hint closes.
  const name = typeof text === 'string' ? text : 'rich';
  const [openName, setOpenName] = useState<string>();

  useEffect(() => {
    // What takes the focus often lies around the hint: the trigger or a row of a menu, the cross of a dialog.
    const control = tooltip.current?.nativeElement?.closest('button, label, [role="button"], [role="menuitem"]');
    if (!control) return;
    const listening = new AbortController();
    const { signal } = listening;
    const show = ({ target }: Event) => (target as Element).matches(':focus-visible') && setOpenName(name);
    control.addEventListener('focusin', show, { signal });
    control.addEventListener('focusout', () => setOpenName(undefined), { signal });
    return () => listening.abort();
  }, [name]);

  return (
    <Tooltip
      ref={tooltip}
      title={text}
      placement={placement}
      zIndex={zIndex}
      arrow={false}
      open={Boolean(text) && (open ?? openName === name)}
      onOpenChange={(isWanted) => setOpenName(isWanted ? name : undefined)}
      classNames={{ root: clsx('icon-button-tooltip', className) }}
    >
      {children}
    </Tooltip>
  );
}
