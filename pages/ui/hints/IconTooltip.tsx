import { Popover, type PopoverProps } from 'antd';
import clsx from 'clsx';
import type { CSSProperties, ReactNode } from 'react';
import './IconTip.css';

interface IconTooltipProps extends Pick<PopoverProps, 'open' | 'trigger' | 'getPopupContainer' | 'placement'> {
  readonly tooltipText?: ReactNode;
  readonly tooltipClassName?: string;
  readonly children?: ReactNode;
  /** Distance between anchor and hint, in pixels. */
  readonly offset?: number;
  /** Seconds for which the hint stays after the pointer has left. */
  readonly mouseLeaveDelay?: number;
  readonly popupVisible?: boolean;
  readonly tooltipStyle?: CSSProperties;
  readonly overlayInnerStyle?: CSSProperties;
}

/** A light hint with rich content. */
export function IconTooltip(props: IconTooltipProps) {
  const { open, popupVisible, placement, offset = 8 } = props;
  return (
    <Popover
      open={open ?? popupVisible}
      trigger={props.trigger}
      getPopupContainer={props.getPopupContainer}
      placement={placement}
      mouseLeaveDelay={props.mouseLeaveDelay ?? 0.01}
      arrow={false}
      content={props.tooltipText}
      align={{ offset: awayFromAnchor(placement, offset) }}
      classNames={{ root: clsx('icon-tooltip', props.tooltipClassName) }}
      styles={{ root: { padding: 0, ...props.tooltipStyle }, container: props.overlayInnerStyle }}
    >
      {props.children}
    </Popover>
  );
}

function awayFromAnchor(placement = '', offset: number): [x: number, y: number] {
  if (placement.startsWith('top')) return [0, -offset];
  if (placement.startsWith('left')) return [-offset, 0];
  if (placement.startsWith('right')) return [offset, 0];
  return [0, offset];
}
