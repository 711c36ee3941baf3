import { Icon, type Sized } from './Icon.tsx';
import { PLUG } from './outlines.ts';
import { Picture } from './Picture.tsx';

interface LetterAvatarProps {
  readonly char: string;
  readonly width?: number;
  readonly height?: number;
}

/** Stands in for the logo of a connector that has none. Letter and corners follow the width. */
export const LetterAvatarIcon = ({ char, width = 32, height = 32 }: LetterAvatarProps) => (
  <div
    style={{
      display: 'flex',
      alignItems: 'center',
      justifyContent: 'center',
      width,
      height,
      borderRadius: Math.round(0.1875 * width),
      background: 'var(--bg_interaction_tertiary_selected)',
      color: 'var(--text_default_tertiary)',
      fontSize: Math.round(0.625 * width),
      fontWeight: 400,
      lineHeight: 1.25,
    }}
  >
    {char}
  </div>
);

interface TileProps {
  readonly width?: number;
  readonly height?: number;
}

export const DefaultConnectorIcon = ({ width = 40, height = 40 }: TileProps) => (
  <Picture box={40} width={width} height={height}>
    <rect width={40} height={40} rx={8.6625} fill="#000000" />
    <path
      d="M16 13l-7 7 7 7M24 13l7 7-7 7"
      stroke="#FFFFFF"
      strokeWidth={1.42857}
      strokeLinecap="round"
      strokeLinejoin="round"
    />
  </Picture>
);

export const McpMarketIcon = () => <Icon box={[16, 14]} stroke={1.4} lines={PLUG} />;

export const StopTaskSquareIcon = ({ size = 12 }: Sized) => (
  <Picture box={12} size={size}>
    <rect width={12} height={12} rx={3} fill="currentColor" />
  </Picture>
);

export const StopTaskCircleIcon = ({ size = 32 }: Sized) => (
  <Picture box={32} size={size}>
    <circle cx={16} cy={16} r={16} fill="var(--text_default_primary)" />
    <rect x={10.105} y={10.105} width={11.7895} height={11.7895} rx={3.36842} fill="var(--icon_default_quaternary)" />
  </Picture>
);
