import type { ReactNode } from 'react';

import { Picture } from './Picture.tsx';

interface Palette {
  readonly page: string;
  readonly card: string;
  readonly line: string;
  readonly lineOpacity: number;
  readonly shadowOpacity: number;
  readonly bar: string;
  readonly ink: string;
  readonly paper: string;
}

const LIGHT: Palette = {
  page: '#FFFFFF',
  card: '#FFFFFF',
  line: '#0A0A0A',
  lineOpacity: 0.08,
  shadowOpacity: 0.08,
  bar: '#F5F5F5',
  ink: '#121212',
  paper: '#FFFFFF',
};

const DARK: Palette = {
  page: '#171717',
  card: '#212121',
  line: '#FFFFFF',
  lineOpacity: 0.07,
  shadowOpacity: 0.5,
  bar: '#303030',
  ink: '#FFFFFF',
  paper: '#121212',
};

interface MiniatureProps {
  readonly palette: Palette;
  /** Names the shadow, uniquely in the page. */
  readonly shadow: string;
}

/** The composer in small, on its page. */
const Miniature = ({ palette, shadow }: MiniatureProps) => {
  const outline = { stroke: palette.line, strokeOpacity: palette.lineOpacity, strokeWidth: 0.41 };
  return (
    <>
      <filter id={shadow} x="-10%" y="-20%" width="120%" height="140%">
        <feDropShadow dx={0} dy={0} stdDeviation={4.07} floodColor="#0A0A0A" floodOpacity={palette.shadowOpacity} />
      </filter>
      <rect width={210} height={120} fill={palette.page} />
      <rect x={20} y={21} width={170} height={78} rx={8} fill={palette.card} filter={`url(#${shadow})`} {...outline} />
      <rect x={26.5} y={28} width={157} height={13} rx={4} fill={palette.bar} />
      <rect x={26.5} y={45} width={84} height={13} rx={4} fill={palette.bar} />
      <rect x={26.5} y={79.5} width={13} height={13} rx={4} {...outline} />
      <path d="M33 83.5v5M30.5 86h5" stroke={palette.ink} strokeWidth={0.81} strokeLinecap="round" />
      <rect x={154.5} y={79.5} width={29} height={13} rx={6.5} fill={palette.ink} />
      <g stroke={palette.paper} strokeWidth={0.81} strokeLinecap="round" strokeLinejoin="round">
        <path d="M161.5 88.6v-5.2M159.3 85.6l2.2-2.2 2.2 2.2" />
        <path d="M168 86h9.5" strokeWidth={2} />
      </g>
    </>
  );
};

const Preview = ({ children }: { readonly children: ReactNode }) => <Picture box={[210, 120]}>{children}</Picture>;

export const ThemeLightPreviewPicture = () => (
  <Preview>
    <Miniature palette={LIGHT} shadow="theme_preview_light" />
  </Preview>
);

export const ThemeDarkPreviewPicture = () => (
  <Preview>
    <Miniature palette={DARK} shadow="theme_preview_dark" />
  </Preview>
);

export const ThemeSystemPreviewPicture = () => (
  <Preview>
    <clipPath id="theme_preview_system_left">
      <path d="M0 0h105v120H0z" />
    </clipPath>
    <clipPath id="theme_preview_system_right">
      <path d="M105 0h105v120H105z" />
    </clipPath>
    <g clipPath="url(#theme_preview_system_left)">
      <Miniature palette={LIGHT} shadow="theme_preview_system_light" />
    </g>
    <g clipPath="url(#theme_preview_system_right)">
      <Miniature palette={DARK} shadow="theme_preview_system_dark" />
    </g>
  </Preview>
);
