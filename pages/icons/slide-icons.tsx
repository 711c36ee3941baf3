import { Icon } from './Icon.tsx';

const icon = (lines: string) => () => <Icon box={20} lines={lines} />;

export const UndoIcon = icon('M9 14 4 9l5-5M4 9h10.5a5.5 5.5 0 0 1 0 11H11');
export const RedoIcon = icon('M15 14l5-5-5-5M20 9H9.5a5.5 5.5 0 0 0 0 11H13');
export const BoldIcon = icon('M6 12h9a4 4 0 0 1 0 8H7a1 1 0 0 1-1-1V5a1 1 0 0 1 1-1h7a4 4 0 0 1 0 8');
export const ItalicIcon = icon('M19 4h-9M14 20H5M15 4 9 20');
export const UnderlineIcon = icon('M6 4v6a6 6 0 0 0 12 0V4M4 20h16');
export const StrikethroughIcon = icon('M16 4H9a3 3 0 0 0-2.83 4M14 12a4 4 0 0 1 0 8H6M4 12h16');
export const AlignLeftIcon = icon('M21 5H3M15 12H3M17 19H3');
export const AlignCenterIcon = icon('M21 5H3M17 12H7M19 19H5');
export const AlignRightIcon = icon('M21 5H3M21 12H9M21 19H7');
export const TextSpacingIcon = icon('M21 5H11M21 12H11M21 19H11M5 3v18M2.5 5.5 5 3l2.5 2.5M2.5 18.5 5 21l2.5-2.5');
export const MarginIcon = icon('M3 3h18v18H3zM8 8h8v8H8z');
export const TextColorIcon = icon('M4 21h16M6 16l6-13 6 13M8 12h8');
export const BackgroundColorIcon = icon(
  'M19 11l-8-8-8.6 8.6a2 2 0 0 0 0 2.8l5.2 5.2c.8.8 2 .8 2.8 0zM5 2l5 5M2 13h15M22 20a2 2 0 1 1-4 0c0-1.6 1.7-2.4 2-4 .3 1.6 2 2.4 2 4z',
);
export const InsertPictureIcon = icon(
  'M5 3h14a2 2 0 0 1 2 2v14a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V5a2 2 0 0 1 2-2zM21 15l-3.1-3.1a2 2 0 0 0-2.8 0L6 21M7 9a2 2 0 1 0 4 0 2 2 0 1 0-4 0',
);
