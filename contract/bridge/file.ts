import type { Timed } from './outcome.ts';
import { operation } from './table.ts';

/** What every file operation answers; `error` says why one has failed. */
export interface FileAnswer extends Timed {
  success: boolean;
  error?: string;
}
export interface FileReadParams {
  file_path: string;
  offset?: number;
  limit?: number;
  encoding?: string;
  with_line_numbers?: boolean;
  /** In bytes; a larger file is not read. */
  max_size?: number;
}
export interface FileReadResult extends FileAnswer {
  content: string;
  lines_read?: number;
  total_lines?: number;
  truncated?: boolean;
}
export interface FileWriteParams {
  file_path: string;
  content: string;
  create_dir?: boolean;
  encoding?: string;
  /** The hash of the content that may be replaced, or null for no file. Over anything else nothing is written. */
  expected_sha256?: string | null;
}
export interface FileWriteResult extends FileAnswer {
  bytes_written: number;
  file_path?: string;
  /** Nothing was written: the file is not the expected one. */
  has_changed?: true;
}
export interface FileEditParams {
  file_path: string;
  old_string: string;
  new_string: string;
  replace_all?: boolean;
}
export interface FileEditResult extends FileAnswer {
  replacements?: number;
}
export interface FileMultiEditParams {
  file_path: string;
  /** A list, or its JSON text. */
  edits: string | readonly FileTextEdit[];
}
export interface FileTextEdit {
  old_str: string;
  new_str: string;
  replace_all?: boolean;
}
export interface FileMultiEditResult extends FileAnswer {
  total_replacements?: number;
  edit_results?: { index: number; replacements: number; success: true }[];
}
export interface FileGlobParams {
  pattern: string;
  path?: string;
  ignore?: string[];
  ignore_case?: boolean;
  limit?: number;
  /** Every file, where an agent gets as many as it can read; and the folders that people rarely look into. */
  for_user?: boolean;
}
export interface FileGlobResult extends FileAnswer {
  files: string[];
  fileInfos?: { path: string; size: number }[];
  quiet_folders?: string[];
  count: number;
}
export interface FileGrepParams {
  pattern: string;
  path?: string;
  output_mode?: 'content' | 'files_with_matches' | 'count';
  glob?: string;
  type?: string;
  i?: boolean;
  n?: boolean;
  A?: number;
  B?: number;
  C?: number;
  multiline?: boolean;
  head_limit?: number;
}
export interface GrepMatch {
  file: string;
  line: number;
  column: number;
  content: string;
  context_before?: string[];
  context_after?: string[];
}
export interface FileGrepResult extends FileAnswer {
  matches?: GrepMatch[];
  files?: string[];
  counts?: { file: string; count: number }[];
  total_matches?: number;
}
export interface FileListParams {
  path: string;
  recursive?: boolean;
  show_hidden?: boolean;
  glob?: string;
  /** Every entry, where an agent gets as many as it can read. */
  for_user?: boolean;
}
export interface FileInfo {
  name: string;
  path: string;
  size: number;
  is_directory: boolean;
  is_file: boolean;
  is_symbolic_link: boolean;
  created_at: Date;
  modified_at: Date;
  accessed_at: Date;
  mode: number;
}
export interface FileListResult extends FileAnswer {
  items: FileInfo[];
  /** Of all entries, also of those that are left out. */
  count?: number;
  truncated?: boolean;
}
export interface FileStatResult extends FileAnswer {
  info: FileInfo | Record<string, never>;
}
export interface FilePathParams {
  file_path: string;
}
export interface FileMoveParams {
  source_path: string;
  target_path: string;
  overwrite?: boolean;
}
/** One file of a transfer, in the argument and in the answer. */
export interface TransferFileMeta {
  file_path: string;
  /** A web address or an object-storage key. */
  cdn_url?: string;
  auto_extract?: boolean;
  /** 1 done, 0 failed. */
  success?: 0 | 1;
  err_msg?: string;
}
export interface FileDownloadParams {
  files: TransferFileMeta[];
  workspace_dir?: string;
  /** Folders that the downloaded archives replace. */
  clear_dirs?: string[];
}
/** The places that paths really lead to, `~`, dots and links resolved. */
export interface ResolvePathsParams {
  paths: string[];
  cwd?: string;
  /** Indexes of paths whose last component stays as written, such as the program of a command. */
  keep_last_link?: number[];
}
export interface ResolvePathsResult extends FileAnswer {
  /** One absolute path for each given one; null for a path that lies in no folder that can be told (`~name`). */
  paths: (string | null)[];
  /** Which of them are there now. */
  exists?: boolean[];
}

export const FILE_META_SUCCESS = 1;
export const FILE_META_FAILED = 0;

export const fileBridge = {
  read: operation<(params: FileReadParams) => FileReadResult>('file:read'),
  write: operation<(params: FileWriteParams) => FileWriteResult>('file:write'),
  edit: operation<(params: FileEditParams) => FileEditResult>('file:edit'),
  multiEdit: operation<(params: FileMultiEditParams) => FileMultiEditResult>('file:multi-edit'),
  glob: operation<(params: FileGlobParams) => FileGlobResult>('file:glob'),
  grep: operation<(params: FileGrepParams) => FileGrepResult>('file:grep'),
  list: operation<(params: FileListParams) => FileListResult>('file:list'),
  stat: operation<(params: FilePathParams) => FileStatResult>('file:stat'),
  delete: operation<(params: FilePathParams) => FileAnswer>('file:delete'),
  trash: operation<(params: FilePathParams) => FileAnswer>('file:trash'),
  move: operation<(params: FileMoveParams) => FileAnswer>('file:move'),
  copy: operation<(params: FileMoveParams) => FileAnswer>('file:copy'),
  download: operation<(params: FileDownloadParams) => { files: TransferFileMeta[] }>('file:download'),
  upload: operation<(params: { files: TransferFileMeta[] }) => { files: TransferFileMeta[] }>('file:upload'),
  resolvePaths: operation<(params: ResolvePathsParams) => ResolvePathsResult>('file:resolve-paths'),
};
