/** One file to show. */
export interface ViewerFile {
  /** With its extension, which decides how the file is shown. */
  readonly file_name: string;
  readonly file_url: string;
  /** The path in the workspace. */
  readonly file_path?: string;
  /** The text, where it is known already. */
  readonly file_text?: string;
}
