/** What the worker that keeps a workbook tells its page. Rows and columns count from 0. */
export interface SheetInfo {
  readonly name: string;
  /** Up to the last filled cell, beginning at A1. */
  readonly rowCount: number;
  readonly columnCount: number;
  /** In pixels, as far as the file says it. */
  readonly columnWidths: readonly (number | undefined)[];
  readonly merges: readonly MergedCell[];
  /** Charts or pictures, which are not shown. */
  readonly hasDrawings: boolean;
}
export interface SheetCell {
  readonly text: string;
  readonly align: 'left' | 'center' | 'right';
}
export interface MergedCell {
  readonly row: number;
  readonly column: number;
  readonly rowCount: number;
  readonly columnCount: number;
  readonly cell?: SheetCell;
}
export type SheetBlock = readonly (readonly (SheetCell | undefined)[])[];

/** Cells travel in blocks of this size: all at once would hold up the page. */
export const BLOCK_ROWS = 100;
export const BLOCK_COLUMNS = 50;

export type BookQuestion =
  | { readonly type: 'open'; readonly bytes: ArrayBuffer; readonly locale: string }
  | { readonly type: 'calculate' }
  | { readonly type: 'read'; readonly sheet: number; readonly row: number; readonly column: number };
export type BookAnswer<Answer> = { readonly answer: Answer } | { readonly error: string };
