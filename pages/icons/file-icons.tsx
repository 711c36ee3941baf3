import { type Coloured, Icon, type Sized } from './Icon.tsx';
import { CHECK, DOWNLOAD, DOWNLOAD_RING, FOLDER, PAGE } from './outlines.ts';

interface FileItemProps extends Sized, Coloured {
  readonly strokeWidth?: number;
}

export const FileItemIcon = ({
  size = 16,
  strokeWidth = 1.2,
  color = 'var(--text_default_primary)',
}: FileItemProps) => <Icon box={16} size={size} color={color} stroke={strokeWidth} lines={PAGE} />;

export const FileDownloadIcon = ({ size = 16 }: Sized) => (
  <Icon box={16} size={size} stroke={1.33333} lines={DOWNLOAD} />
);

export const FileFolderIcon = ({ size = 16 }: Sized) => <Icon box={16} size={size} stroke={1.5} lines={FOLDER} />;

export const FileFolderSlimIcon = () => <Icon box={16} stroke={1.35} lines={FOLDER} />;

export const FileFolderLineIcon = () => <Icon box={20} stroke={1.2} lines={`${FOLDER}M2 10h20`} />;

export const FileDownloadCircleIcon = () => <Icon box={16} stroke={1.35} lines={DOWNLOAD_RING} />;

const STACKED_DOWNLOAD =
  'M4 7h11a2 2 0 0 1 2 2v11a2 2 0 0 1-2 2H4a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2zM7 2h12a3 3 0 0 1 3 3v12M9.5 11v7M6.5 15l3 3 3-3';

export const FileDownloadAllIcon = () => <Icon box={20} lines={STACKED_DOWNLOAD} />;

export const FileDownloadAllGreyIcon = () => <Icon box={24} stroke={1.5} color="#A9A9A9" lines={STACKED_DOWNLOAD} />;

export const FileCheckIcon = () => <Icon box={16} stroke={1.35} lines={CHECK} />;
