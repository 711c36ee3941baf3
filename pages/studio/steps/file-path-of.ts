import { textOf, type Fields } from '#pages/base/read-fields.ts';

/** The file that a call reads or writes: each tool has its own name for it. */
export const filePathOf = (args: Fields): string =>
  textOf(args, 'file_name', 'file_path', 'target_file', 'filepath', 'path');
