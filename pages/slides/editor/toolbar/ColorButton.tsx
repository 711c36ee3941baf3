import { ColorPicker } from 'antd';
import { type ReactNode, useState } from 'react';
import { ToolbarButton } from './ToolbarButton.tsx';
import { useClosedFromSlide } from './use-closed-from-slide.ts';

interface ColorButtonProps {
  readonly tip: string;
  readonly icon: ReactNode;
  readonly color: string;
  readonly disabled: boolean;
  readonly onPick: (color: string) => void;
}

export function ColorButton({ tip, icon, color, disabled, onPick }: ColorButtonProps) {
  const [isOpen, setIsOpen] = useState(false);
  /** The slide answers a moment after the pointer has moved on. */
  const [picked, setPicked] = useState<string>();
  useClosedFromSlide(() => setIsOpen(false));
  return (
    <ColorPicker
      arrow={false}
      disabled={disabled}
      value={picked ?? color}
      open={isOpen}
      onOpenChange={(isWanted) => {
        setIsOpen(isWanted);
        setPicked(undefined);
      }}
      onChange={(choice) => {
        setPicked(choice.toRgbString());
        onPick(choice.toRgbString());
      }}
    >
      {/* The button takes no handlers from others; clicks come up from it. */}
      <span>
        <ToolbarButton tip={tip} icon={icon} disabled={disabled} onClick={() => {}} />
      </span>
    </ColorPicker>
  );
}
