import { type Coloured, Icon, type Sized } from './Icon.tsx';
import { ARROW_LEFT, CHECK, DOWNLOAD, DOWNLOAD_RING } from './outlines.ts';
import { Picture } from './Picture.tsx';

export const ToolFolderIcon = ({ size = 24 }: Sized) => (
  <Picture box={24} size={size}>
    <path d="M2 6a2 2 0 0 1 2-2h5.2a2 2 0 0 1 1.4.6L12 6h8a2 2 0 0 1 2 2v8H2z" fill="#3DAEFF" />
    <path d="M2 9.5h20V18a2 2 0 0 1-2 2H4a2 2 0 0 1-2-2z" fill="#62BEFF" />
  </Picture>
);

export const ToolDownloadIcon = ({ size = 20, color = '#A9A9A9' }: Sized & Coloured) => (
  <Icon box={20} size={size} color={color} stroke={1.4} lines={DOWNLOAD} />
);

export const ToolDownloadCircleIcon = ({ size = 16, color = 'var(--text_default_tertiary)' }: Sized & Coloured) => (
  <Icon box={16} size={size} color={color} stroke={1.35} lines={DOWNLOAD_RING} />
);

export const ToolMinimizeIcon = () => (
  <Icon
    box={14}
    stroke={1.2}
    lines="M3 7V5a2 2 0 0 1 2-2h2M17 3h2a2 2 0 0 1 2 2v2M21 17v2a2 2 0 0 1-2 2h-2M7 21H5a2 2 0 0 1-2-2v-2M8 12h8"
  />
);

export const ToolBackArrowIcon = () => (
  <Icon box={14} stroke={1.12292}>
    <path d={ARROW_LEFT} strokeLinecap="butt" />
  </Icon>
);

export const ToolCheckIcon = () => <Icon box={16} lines={CHECK} />;

export const ToolBackChevronIcon = () => <Icon box={24} color="#787979" lines="M15 18l-6-6 6-6" />;
