import { operation } from './table.ts';

export interface FileFilter {
  name: string;
  extensions: string[];
}
export interface DialogOptions {
  title?: string;
  defaultPath?: string;
  buttonLabel?: string;
}
export type PathAnswer =
  | { success: true; path: string; canceled: false }
  | { success: false; path: null; canceled: true };
export type PathsAnswer = { success: boolean; paths: string[]; canceled: boolean };

export const dialogBridge = {
  selectDirectory: operation<(options?: DialogOptions) => PathAnswer>('dialog:select-directory'),
  selectFile:
    operation<(options?: DialogOptions & { filters?: FileFilter[]; multiSelections?: boolean }) => PathsAnswer>(
      'dialog:select-file',
    ),
  saveFile: operation<(options?: DialogOptions & { filters?: FileFilter[] }) => PathAnswer>('dialog:save-file'),
};
