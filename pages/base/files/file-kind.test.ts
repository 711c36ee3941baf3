import { expect, test } from 'vitest';
import { codeLanguageByExtension, getFileType, getFileTypeByMime, mimeForFileType } from './file-kind.ts';
import { FileType } from './file-type.ts';

test.each([
  ['Report.PDF', FileType.PDF],
  ['notes', FileType.TXT],
  ['pdf', FileType.TXT],
  ['archive.rar', FileType.UNKNOWN],
  ['Dockerfile', FileType.CODE],
  ['.gitignore', FileType.CODE],
  ['src/.gitignore', FileType.UNKNOWN],
  ['v1.2/readme', FileType.TXT],
  ['data.csv', FileType.TXT],
  ['main.rs', FileType.CODE],
  ['clip.m4p', FileType.MUSIC],
  ['clip.m4v', FileType.VIDEO],
])('%s is of the kind %s', (name, type) => expect(getFileType(name)).toBe(type));

test.each([
  ['application/x-zip-compressed', FileType.ZIP],
  ['application/x-python', FileType.CODE],
  ['Image/PNG', FileType.IMAGE],
  ['application/msword', FileType.DOCX],
  ['application/octet-stream', FileType.UNKNOWN],
  [undefined, FileType.UNKNOWN],
])('%s is of the kind %s', (mime, type) => expect(getFileTypeByMime(mime)).toBe(type));

test('types for the viewers', () => {
  expect(mimeForFileType(FileType.IMAGE, 'a.SVG')).toBe('image/svg+xml');
  expect(mimeForFileType(FileType.IMAGE)).toBe('image/*');
  expect(mimeForFileType(FileType.CODE, 'a.ts')).toBe('text/plain');
  expect(codeLanguageByExtension('script.ps1')).toBe('markdown');
  expect(codeLanguageByExtension('view.tsx')).toBe('typescript');
});
