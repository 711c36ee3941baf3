/** The kinds into which the pages sort files. */
export const FileType = {
  JSON: 'json',
  PDF: 'pdf',
  DOCX: 'docx',
  DOC: 'doc',
  EPUB: 'epub',
  XLS: 'xls',
  MD: 'md',
  TXT: 'txt',
  PPT: 'ppt',
  HTML: 'html',
  CODE: 'code',
  UNKNOWN: 'unknown',
  MUSIC: 'music',
  VIDEO: 'video',
  IMAGE: 'image',
  ZIP: 'zip',
} as const;
export type FileType = (typeof FileType)[keyof typeof FileType];
