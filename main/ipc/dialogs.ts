import { BrowserWindow, dialog, type OpenDialogOptions, type WebContents } from 'electron';
import { type DialogOptions, dialogBridge, type FileFilter } from '#contract/bridge/dialogs.ts';
import { handle } from './handle.ts';

/** The window that shows a page, as its own page or as one of the views laid over it. */
function getWindowOfPage(page: WebContents): BrowserWindow | undefined {
  const shows = (view: object) => 'webContents' in view && view.webContents === page;
  return BrowserWindow.getAllWindows().find((window) => shows(window) || window.contentView.children.some(shows));
}

function describe(options: (DialogOptions & { filters?: FileFilter[] }) | undefined, title: string, label: string) {
  const { defaultPath, filters } = options ?? {};
  return {
    title: options?.title ?? title,
    buttonLabel: options?.buttonLabel ?? label,
    ...(defaultPath && { defaultPath }),
    ...(filters && { filters }),
  };
}

export function setupDialogIPC(getMainWindow: () => BrowserWindow | undefined) {
  const getParent = (caller: WebContents) => getWindowOfPage(caller) ?? getMainWindow();

  async function open(caller: WebContents, options: OpenDialogOptions): Promise<string[]> {
    const parent = getParent(caller);
    const { canceled, filePaths } = await (parent
      ? dialog.showOpenDialog(parent, options)
      : dialog.showOpenDialog(options));
    return canceled ? [] : filePaths;
  }

  // A failure of the system's dialog fails the call: no answer could be told from the user's "cancel".
  handle(
    dialogBridge,
    {
      selectDirectory: async (caller, options) => {
        const [path] = await open(caller, {
          ...describe(options, 'Select Directory', 'Select'),
          properties: ['openDirectory', 'createDirectory'],
        });
        return path ? { success: true, path, canceled: false } : { success: false, path: null, canceled: true };
      },

      selectFile: async (caller, options) => {
        const paths = await open(caller, {
          ...describe(options, 'Select File', 'Select'),
          properties: options?.multiSelections ? ['openFile', 'multiSelections'] : ['openFile'],
        });
        return { success: paths.length > 0, paths, canceled: paths.length === 0 };
      },

      saveFile: async (caller, options) => {
        const parent = getParent(caller);
        const settings = describe(options, 'Save File', 'Save');
        const { canceled, filePath } = await (parent
          ? dialog.showSaveDialog(parent, settings)
          : dialog.showSaveDialog(settings));
        return canceled || !filePath
          ? { success: false, path: null, canceled: true }
          : { success: true, path: filePath, canceled: false };
      },
    },
    'reject',
  );
}
