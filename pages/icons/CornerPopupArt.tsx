import { Picture } from './Picture.tsx';
import { PRODUCT_MARK } from './product-mark.ts';

interface Palette {
  readonly background: string;
  readonly glow: readonly [from: string, to: string];
  readonly band: readonly [from: string, to: string];
  readonly shade: string;
  readonly label: string;
  readonly accent: string;
}

const LIGHT: Palette = {
  background: '#42ADFF',
  glow: ['#83CCFF', '#4CB6FF'],
  band: ['#4FB7FF', '#4FB7FF'],
  shade: '#007EFC',
  label: '#FFFFFF',
  accent: '#0094FC',
};

const DARK: Palette = {
  background: '#0075D9',
  glow: ['#0383DB', '#0485DE'],
  band: ['#198FE1', '#1C92E3'],
  shade: '#0051A3',
  label: '#1C1C1C',
  accent: '#3DAEFF',
};

interface Wording {
  readonly width: number;
  readonly labelLeft: number;
  readonly labelWidth: number;
  readonly text: string;
}

const CHINESE: Wording = { width: 178, labelLeft: 27, labelWidth: 124, text: '+5000 积分' };
const ENGLISH: Wording = { width: 183, labelLeft: 20.5, labelWidth: 143, text: '+5000 credits' };

interface ArtProps {
  /** Goes before the ids of the picture, which must be unique in the page. */
  readonly name: string;
  readonly palette: Palette;
  readonly wording: Wording;
}

/** The reward on a blue backdrop: a label with a coin and the amount. */
const Art = ({ name, palette, wording }: ArtProps) => {
  const { width, labelLeft, labelWidth, text } = wording;
  return (
    <Picture box={[width, 101]}>
      <defs>
        <clipPath id={`${name}_clip`}>
          <path d={`M0 0h${width}v100.125H0z`} />
        </clipPath>
        <filter id={`${name}_blur`} x="-10%" y="-10%" width="120%" height="120%">
          <feGaussianBlur stdDeviation={4.2} />
        </filter>
        <linearGradient id={`${name}_glow`} x1={183} y1={0} x2={100} y2={55} gradientUnits="userSpaceOnUse">
          <stop stopColor={palette.glow[0]} />
          <stop offset={1} stopColor={palette.glow[1]} />
        </linearGradient>
        <linearGradient id={`${name}_band`} x1={0} y1={50} x2={90} y2={101} gradientUnits="userSpaceOnUse">
          <stop stopColor={palette.band[0]} />
          <stop offset={1} stopColor={palette.band[1]} />
        </linearGradient>
        <linearGradient id={`${name}_edge`} x1={110} y1={100} x2={0} y2={40} gradientUnits="userSpaceOnUse">
          <stop stopColor="#FFFFFF" stopOpacity={0} />
          <stop offset={1} stopColor="#FFFFFF" />
        </linearGradient>
      </defs>
      <g clipPath={`url(#${name}_clip)`}>
        <path d={`M0 0h${width}v101H0z`} fill={palette.background} />
        <circle cx={225.101} cy={-59.8566} r={161.362} fill={`url(#${name}_glow)`} filter={`url(#${name}_blur)`} />
        <path d="M0 44q60 14 104 57H0z" fill={`url(#${name}_band)`} opacity={0.7} />
        <path d="M0 44q60 14 104 57" stroke={`url(#${name}_edge)`} strokeOpacity={0.09} />
        <path d={`M70 101Q140 92 ${width} 40v61z`} fill={palette.shade} opacity={0.15} />
        <rect x={labelLeft} y={34.0625} width={labelWidth} height={32} rx={8} fill={palette.label} />
        <circle cx={labelLeft + 16} cy={50.0625} r={10} fill={palette.accent} />
        <path d={PRODUCT_MARK} fill={palette.label} transform={`translate(${labelLeft + 9.4} 43.4625) scale(.55)`} />
        <text
          x={labelLeft + 32.8}
          y={55.6}
          textLength={labelWidth - 40.2}
          lengthAdjust="spacingAndGlyphs"
          fill={palette.accent}
          fontSize={16}
          fontWeight={600}
        >
          {text}
        </text>
      </g>
    </Picture>
  );
};

export const CornerPopupChineseLightArt = () => <Art name="corner_popup_zh_light" palette={LIGHT} wording={CHINESE} />;

export const CornerPopupChineseDarkArt = () => <Art name="corner_popup_zh_dark" palette={DARK} wording={CHINESE} />;

export const CornerPopupEnglishLightArt = () => <Art name="corner_popup_en_light" palette={LIGHT} wording={ENGLISH} />;

export const CornerPopupEnglishDarkArt = () => <Art name="corner_popup_en_dark" palette={DARK} wording={ENGLISH} />;
