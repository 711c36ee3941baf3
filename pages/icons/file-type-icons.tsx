import type { ReactElement } from 'react';

import { FileType } from '#pages/base/files/file-type.ts';

import { Icon, type Sized } from './Icon.tsx';
import { GLOBE, PAGE } from './outlines.ts';

export const FileDocumentIcon = ({ size = 36 }: Sized) => <Icon box={36} size={size} lines={PAGE} />;

const FileCodeIcon = ({ size = 36 }: Sized) => (
  <Icon box={36} size={size} lines="M18 16l4-4-4-4M6 8l-4 4 4 4M14.5 4l-5 16" />
);

const FileGlobeIcon = ({ size = 36 }: Sized) => <Icon box={36} size={size} lines={GLOBE} />;

const FileMusicIcon = ({ size = 36 }: Sized) => (
  <Icon box={36} size={size} lines="M19 6l-5.2-3.9a.5.5 0 0 0-.8.4V18M5 18a4 4 0 1 0 8 0 4 4 0 1 0-8 0" />
);

const FileVideoIcon = ({ size = 36 }: Sized) => (
  <Icon
    box={36}
    size={size}
    lines="M9 9.003a1 1 0 0 1 1.517-.859l4.997 2.997a1 1 0 0 1 0 1.718l-4.997 2.997A1 1 0 0 1 9 14.996zM2 12a10 10 0 1 0 20 0 10 10 0 1 0-20 0"
  />
);

interface FileTypeIcon {
  readonly icon: ReactElement;
  /** For the glyph itself or for the tile behind it. */
  readonly color: string;
}

const PLAIN = 'var(--text_default_quaternary)';

/** Glyph and colour of a kind of file: each kind is told apart by one of the two. */
export function getFileTypeIcon(type: string, size = 36): FileTypeIcon {
  const page = <FileDocumentIcon size={size} />;
  switch (type) {
    case FileType.JSON:
    case FileType.CODE:
      return { icon: <FileCodeIcon size={size} />, color: PLAIN };
    case FileType.HTML:
      return { icon: <FileGlobeIcon size={size} />, color: PLAIN };
    case FileType.MUSIC:
      return { icon: <FileMusicIcon size={size} />, color: PLAIN };
    case FileType.VIDEO:
      return { icon: <FileVideoIcon size={size} />, color: PLAIN };
    case FileType.DOC:
    case FileType.DOCX:
      return { icon: page, color: '#0296FF' };
    case FileType.MD:
      return { icon: page, color: '#4B5563' };
    case FileType.XLS:
      return { icon: page, color: '#04AC2C' };
    case FileType.PDF:
      return { icon: page, color: '#FE3666' };
    case FileType.PPT:
      return { icon: page, color: '#FF8C21' };
    case FileType.ZIP:
      return { icon: page, color: '#8B5CF6' };
    default:
      return { icon: page, color: PLAIN };
  }
}
