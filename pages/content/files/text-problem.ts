import { getFileType } from '#pages/base/files/file-kind.ts';
import { FileType } from '#pages/base/files/file-type.ts';
import type { TextKey } from '#pages/base/translate.ts';

/** What to tell the user: that a file is no text is news only where its name says that it is one. */
export const textProblem = (problem: TextKey, name: string): TextKey =>
  problem === 'file_not_text' && getFileType(name) === FileType.UNKNOWN ? 'file_no_viewer' : problem;
