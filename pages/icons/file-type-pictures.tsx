import type { ReactElement, ReactNode } from 'react';

import { FileType } from '#pages/base/files/file-type.ts';

import { Picture } from './Picture.tsx';

/** Capital letters as lines in a cell of 3 by 5 units. */
const LETTERS: Readonly<Record<string, string>> = {
  B: 'M0 0v5h1.6a1.35 1.35 0 0 0 0-2.7H0M1.4 2.3a1.15 1.15 0 0 0 0-2.3H0',
  C: 'M3 1A1.7 1.7 0 0 0 0 1.7v1.6A1.7 1.7 0 0 0 3 4',
  D: 'M0 0v5h1a2 2 0 0 0 2-2V2a2 2 0 0 0-2-2z',
  E: 'M2.8 0H0v5h2.8M0 2.5h2.4',
  F: 'M2.8 0H0v5M0 2.5h2.4',
  I: 'M1.5 0v5',
  L: 'M0 0v5h2.8',
  M: 'M0 5V0l1.5 2.5L3 0v5',
  O: 'M0 1.7a1.5 1.7 0 0 1 3 0v1.6a1.5 1.7 0 0 1-3 0z',
  P: 'M0 5V0h1.5a1.5 1.5 0 0 1 0 3H0',
  S: 'M2.8.9C2.4-.3.1-.3.1 1.2c0 1.7 2.8.9 2.8 2.6 0 1.6-2.6 1.6-2.9.2',
  T: 'M0 0h3M1.5 0v5',
  U: 'M0 0v3.5a1.5 1.5 0 0 0 3 0V0',
  X: 'M0 0l3 5M3 0L0 5',
  Z: 'M0 0h3L0 5h3',
};

const LINE = { stroke: '#FFFFFF', strokeLinecap: 'round', strokeLinejoin: 'round' } as const;

/** Writes a word on the band, centred. */
const word = (text: string) => (
  <g {...LINE} strokeWidth={1.1} transform={`translate(${18.75 - text.length * 2.25} 18.5)`}>
    {text.split('').map((letter, index) => (
      <path key={letter + String(index)} d={LETTERS[letter]} transform={`translate(${index * 4.5} 0)`} />
    ))}
  </g>
);

const BLUE = '#5FABFC';

/** The page that all pictures share, with the mark of the kind on its band. */
const picture = (mark: ReactNode, { color = BLUE, size = 36 } = {}) => (
  <Picture box={size}>
    <g transform={size === 36 ? undefined : 'translate(-2 -2)'}>
      <path
        d="M7 14.5V6a3 3 0 0 1 3-3h11.5L29 10.5v4M29 27.5V30a3 3 0 0 1-3 3H10a3 3 0 0 1-3-3v-2.5"
        stroke={color}
        strokeWidth={1.5}
        strokeLinecap="round"
      />
      <path d="M21.5 3v5.5a2 2 0 0 0 2 2H29z" fill={color} />
      <rect x={4} y={15} width={28} height={12} rx={2} fill={color} />
      {mark}
    </g>
  </Picture>
);

const doc = picture(word('DOC'));

/** One larger picture for each kind of file; JSON has none. */
export const fileTypePictures: Readonly<Partial<Record<string, ReactElement>>> = {
  [FileType.PDF]: picture(word('PDF')),
  [FileType.DOC]: doc,
  [FileType.DOCX]: doc,
  [FileType.EPUB]: picture(word('EPUB'), { size: 32 }),
  [FileType.MD]: picture(word('MD')),
  [FileType.PPT]: picture(word('PPT')),
  [FileType.TXT]: picture(word('TXT')),
  [FileType.XLS]: picture(word('XLS')),
  [FileType.UNKNOWN]: picture(
    <path d="M16.3 19.3a1.75 1.75 0 1 1 2.7 1.5q-1 .6-1 1.5M18 24.2v.01" {...LINE} strokeWidth={1.3} />,
    { color: '#A9A9A9' },
  ),
  [FileType.HTML]: picture(
    <path d="M14 21a4 4 0 1 0 8 0 4 4 0 1 0-8 0M18 17a6 6 0 0 0 0 8 6 6 0 0 0 0-8M14 21h8" {...LINE} strokeWidth={1} />,
  ),
  [FileType.CODE]: picture(
    <path d="M14.5 18.5L12 21l2.5 2.5M21.5 18.5L24 21l-2.5 2.5M19 17.8l-2 6.4" {...LINE} strokeWidth={1.3} />,
  ),
  [FileType.MUSIC]: picture(
    <path d="M15 23.4a1.5 1.5 0 1 0 3 0 1.5 1.5 0 1 0-3 0M18 23.4v-6.2l3 1.5" {...LINE} strokeWidth={1.2} />,
  ),
  [FileType.VIDEO]: picture(
    <path
      d="M14 17.5h8a1 1 0 0 1 1 1v5a1 1 0 0 1-1 1h-8a1 1 0 0 1-1-1v-5a1 1 0 0 1 1-1zM17 19.5v3l2.5-1.5z"
      {...LINE}
      strokeWidth={1.1}
    />,
  ),
  [FileType.ZIP]: picture(word('ZIP')),
  [FileType.IMAGE]: picture(
    <path
      d="M14 17.5h8a1 1 0 0 1 1 1v5a1 1 0 0 1-1 1h-8a1 1 0 0 1-1-1v-5a1 1 0 0 1 1-1zM15.5 19.5h.01M13.5 24l3-3 1.5 1.5 2-2 3 2.5"
      {...LINE}
      strokeWidth={1.1}
    />,
  ),
};
