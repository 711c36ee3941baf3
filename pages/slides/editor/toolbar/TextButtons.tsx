import { t } from '#pages/base/translate.ts';
import {
  AlignCenterIcon,
  AlignLeftIcon,
  AlignRightIcon,
  BoldIcon,
  ItalicIcon,
  StrikethroughIcon,
  UnderlineIcon,
} from '#pages/icons/slide-icons.tsx';
import { hasLine, isBold, type ShownStyles } from './shown-look.ts';
import { ToolbarButton, ToolbarDivider } from './ToolbarButton.tsx';
import type { ToolProps } from './tool-props.ts';

const MARKS = [
  { type: 'TOGGLE_BOLD', key: 'ppt_toolbar_bold', icon: <BoldIcon />, isOn: isBold },
  {
    type: 'TOGGLE_ITALIC',
    key: 'ppt_toolbar_italic',
    icon: <ItalicIcon />,
    isOn: ({ fontStyle }: ShownStyles) => fontStyle === 'italic',
  },
  { type: 'TOGGLE_UNDERLINE', key: 'ppt_toolbar_underline', icon: <UnderlineIcon />, isOn: hasLine('underline') },
  {
    type: 'TOGGLE_STRIKETHROUGH',
    key: 'ppt_toolbar_strikethrough',
    icon: <StrikethroughIcon />,
    isOn: hasLine('line-through'),
  },
] as const;

const ALIGNMENTS = [
  { value: 'left', key: 'ppt_toolbar_align_left', icon: <AlignLeftIcon /> },
  { value: 'center', key: 'ppt_toolbar_align_center', icon: <AlignCenterIcon /> },
  { value: 'right', key: 'ppt_toolbar_align_right', icon: <AlignRightIcon /> },
] as const;

export function TextButtons({ shown, disabled, onCommand }: ToolProps) {
  return (
    <>
      {MARKS.map(({ type, key, icon, isOn }) => (
        <ToolbarButton
          key={type}
          tip={t(key)}
          icon={icon}
          disabled={disabled}
          active={isOn(shown)}
          onClick={() => onCommand({ type })}
        />
      ))}
      <ToolbarDivider />
      {ALIGNMENTS.map(({ value, key, icon }) => (
        <ToolbarButton
          key={value}
          tip={t(key)}
          icon={icon}
          disabled={disabled}
          active={shown.textAlign === value}
          onClick={() => onCommand({ type: 'CHANGE_ALIGN', value })}
        />
      ))}
    </>
  );
}
