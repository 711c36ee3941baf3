import { app, net, shell } from 'electron';
import { fileBridge } from '#contract/bridge/file.ts';
import { getEffectiveWorkingDirectory } from '#main/modules/bash/working-directory.ts';
import { downloadFileCommand, type TransferSystem } from '#main/modules/file/download-files.ts';
import { editFileCommand, multiEditFileCommand } from '#main/modules/file/edit-file.ts';
import { statFileCommand } from '#main/modules/file/file-info.ts';
import { globSearchCommand } from '#main/modules/file/glob-search.ts';
import { listDirectoryCommand } from '#main/modules/file/list-directory.ts';
import { copyFileCommand, deleteFileCommand, moveFileCommand, trashFileCommand } from '#main/modules/file/move-file.ts';
import { readFileCommand } from '#main/modules/file/read-file.ts';
import { resolvePathsCommand } from '#main/modules/file/resolve-place.ts';
import { grepSearchCommand } from '#main/modules/file/ripgrep.ts';
import { uploadFileCommand } from '#main/modules/file/upload-files.ts';
import { writeFileCommand } from '#main/modules/file/write-file.ts';
import { handle } from './handle.ts';

const inWorkingDirectory = <Params extends { path?: string }>(params: Params) => ({
  ...params,
  path: getEffectiveWorkingDirectory(params.path),
});

const getTransferSystem = (): TransferSystem => ({
  fetch: (address, options) => net.fetch(address, options),
  downloadsFolder: app.getPath('downloads'),
});

export function setupFileIPC() {
  // The transfers answer bare lists, so that a call that fails as a whole must not look like an answer.
  handle(
    fileBridge,
    {
      read: (_caller, params) => readFileCommand(params),
      write: (_caller, params) => writeFileCommand(params),
      edit: (_caller, params) => editFileCommand(params),
      multiEdit: (_caller, params) => multiEditFileCommand(params),
      glob: (_caller, params) => globSearchCommand(inWorkingDirectory(params)),
      grep: (_caller, params) => grepSearchCommand(inWorkingDirectory(params)),
      list: (_caller, params) => listDirectoryCommand(params),
      stat: (_caller, params) => statFileCommand(params),
      delete: (_caller, params) => deleteFileCommand(params),
      trash: (_caller, params) => trashFileCommand(params, (path) => shell.trashItem(path)),
      move: (_caller, params) => moveFileCommand(params),
      copy: (_caller, params) => copyFileCommand(params),
      download: (_caller, params) => downloadFileCommand(params, getTransferSystem()),
      upload: (_caller, params) => uploadFileCommand(params),
      resolvePaths: (_caller, params) => resolvePathsCommand(params),
    },
    'reject',
  );
}
