import { Tooltip, type TooltipProps } from 'antd';
import type { ReactNode } from 'react';
import { useLayer } from '#pages/ui/LayerProvider.tsx';

interface PathTipProps {
  readonly path: string;
  readonly placement: TooltipProps['placement'];
  readonly children: ReactNode;
}

/** Shows the whole path of a folder that is written as its name. */
export function PathTip({ path, placement, children }: PathTipProps) {
  const zIndex = useLayer('tooltip');
  return (
    <Tooltip
      title={path}
      placement={placement}
      zIndex={zIndex}
      arrow={false}
      classNames={{ root: 'icon-button-tooltip' }}
    >
      {children}
    </Tooltip>
  );
}
