import { FileType } from './file-type.ts';

const CODE_FILE_EXTENSIONS: ReadonlySet<string> = new Set(
  (
    'html htm css scss sass less js jsx ts tsx mjs cjs vue svelte py java c cpp cc cxx h hpp hxx go rs rb php swift ' +
    'kt kts cs vb fs fsx ino sh bash zsh fish ps1 psm1 psd1 bat cmd vbs json yaml yml toml ini cfg conf xml ' +
    'properties env sql log md txt csv hs ml elm clj cljs ejs hbs pug jade'
  ).split(' '),
);
const CODE_FILE_NAME = /^(?:dockerfile|makefile|rakefile|gemfile|podfile|\.[\w-]+)$|\.(?:config|rc|lock)$/;

const TYPES_BY_EXTENSION: readonly [extensions: string, type: FileType][] = [
  ['json', FileType.JSON],
  ['pdf', FileType.PDF],
  ['docx', FileType.DOCX],
  ['doc', FileType.DOC],
  ['epub', FileType.EPUB],
  ['xls xlsx', FileType.XLS],
  ['md', FileType.MD],
  ['txt csv', FileType.TXT],
  ['ppt pptx', FileType.PPT],
  ['html htm', FileType.HTML],
  ['png jpg jpeg gif webp svg', FileType.IMAGE],
  ['mp3 wav m4a ogg flac aac m4b m4p', FileType.MUSIC],
  ['mp4 mov avi mkv webm flv wmv mpg mpeg m4v', FileType.VIDEO],
  ['zip', FileType.ZIP],
];
const TYPE_OF_EXTENSION: ReadonlyMap<string, FileType> = new Map(
  TYPES_BY_EXTENSION.flatMap(([extensions, type]) => extensions.split(' ').map((extension) => [extension, type])),
);

/** Tested from the top: an archive type such as "application/x-tar" also looks like code. */
const TYPES_BY_MIME: readonly [mime: RegExp, type: FileType][] = [
  [/^image\//, FileType.IMAGE],
  [/^audio\//, FileType.MUSIC],
  [/^video\//, FileType.VIDEO],
  [/^application\/pdf$/, FileType.PDF],
  [/^application\/(?:vnd\.openxmlformats-officedocument\.wordprocessingml\.document|msword)$/, FileType.DOCX],
  [/^application\/vnd\.(?:ms-powerpoint|openxmlformats-officedocument\.presentationml\.presentation)$/, FileType.PPT],
  [/^text\/plain$/, FileType.TXT],
  [/^text\/markdown$/, FileType.MD],
  [/^text\/html$/, FileType.HTML],
  [
    /^application\/(?:zip|x-(?:zip-compressed|rar-compressed|7z-compressed|tar|gzip|bzip2|lzma2?|compressed))$/,
    FileType.ZIP,
  ],
  [/^application\/json$|^(?:text|application)\/x-/, FileType.CODE],
];

const MIME_OF_TYPE: Partial<Record<FileType, string>> = {
  [FileType.PDF]: 'application/pdf',
  [FileType.VIDEO]: 'video/*',
  [FileType.MUSIC]: 'audio/*',
  [FileType.DOCX]: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  [FileType.DOC]: 'application/msword',
  [FileType.PPT]: 'application/vnd.ms-powerpoint',
  [FileType.HTML]: 'text/html',
  [FileType.MD]: 'text/markdown',
};
const MIME_OF_IMAGE: ReadonlyMap<string, string> = new Map([
  ['svg', 'image/svg+xml'],
  ['png', 'image/png'],
  ['jpg', 'image/jpeg'],
  ['jpeg', 'image/jpeg'],
  ['gif', 'image/gif'],
  ['webp', 'image/webp'],
]);

const LANGUAGES: readonly [extensions: string, language: string][] = [
  ['json', 'json'],
  ['py', 'python'],
  ['log', 'log'],
  ['css', 'css'],
  ['js jsx', 'javascript'],
  ['ts tsx', 'typescript'],
  ['vue', 'vue'],
  ['php', 'php'],
  ['rb', 'ruby'],
  ['rs', 'rust'],
  ['cs', 'csharp'],
  ['java', 'java'],
  ['c h', 'c'],
  ['cpp hpp', 'cpp'],
  ['go', 'go'],
  ['sql', 'sql'],
  ['sh bash zsh fish', 'shell'],
  ['powershell ps', 'powershell'],
  ['yaml yml', 'yaml'],
  ['toml', 'toml'],
];
const LANGUAGE_OF_EXTENSION: ReadonlyMap<string, string> = new Map(
  LANGUAGES.flatMap(([extensions, language]) => extensions.split(' ').map((extension) => [extension, language])),
);

const EMOJI_OF_EXTENSION: ReadonlyMap<string, string> = new Map([
  ['md', '📝'],
  ['json', '📊'],
  ['py', '🐍'],
  ['log', '📋'],
]);

/** The kind of a file by its name or path. */
export function getFileType(name: string): FileType {
  const type = name.includes('.') ? TYPE_OF_EXTENSION.get(extensionOf(name)) : undefined;
  if (type) return type;
  if (isCodeFile(name)) return FileType.CODE;
  return name.slice(name.lastIndexOf('/') + 1).includes('.') ? FileType.UNKNOWN : FileType.TXT;
}

export function getFileTypeByMime(mime: string | undefined): FileType {
  const wanted = (mime ?? '').toLowerCase();
  return TYPES_BY_MIME.find(([pattern]) => pattern.test(wanted))?.[1] ?? FileType.UNKNOWN;
}

export function isCodeFile(name: string): boolean {
  return CODE_FILE_EXTENSIONS.has(extensionOf(name)) || CODE_FILE_NAME.test(name.toLowerCase());
}

export function mimeForFileType(type: FileType, name = ''): string {
  if (type === FileType.IMAGE) return MIME_OF_IMAGE.get(extensionOf(name)) ?? 'image/*';
  return MIME_OF_TYPE[type] ?? 'text/plain';
}

/** The language in which the code view colours a file. */
export function codeLanguageByExtension(name = ''): string {
  return LANGUAGE_OF_EXTENSION.get(extensionOf(name)) ?? 'markdown';
}

export function fileEmoji(name = ''): string {
  return EMOJI_OF_EXTENSION.get(extensionOf(name)) ?? '📄';
}

/** What follows the last dot; a name without a dot is its own extension, so that "Makefile" can be looked up as well. */
function extensionOf(name: string): string {
  return name.slice(name.lastIndexOf('.') + 1).toLowerCase();
}
