import { FileType } from '#pages/base/files/file-type.ts';

/** Part of the name of the attachment that holds the addresses of published sites. */
export const DEPLOY_URL_KEY = 'deploy_url';
/** The attachment that holds the whole workspace. */
export const WORKSPACE_ZIP_NAME = 'agent_workspace.zip';

export const TEXT_FILE_TYPES: readonly FileType[] = [
  FileType.CODE,
  FileType.TXT,
  FileType.MD,
  FileType.HTML,
  FileType.JSON,
];
/** Shown from their address rather than from fetched bytes. */
export const DOCUMENT_FILE_TYPES: readonly FileType[] = [
  FileType.PPT,
  FileType.PDF,
  FileType.DOCX,
  FileType.DOC,
  FileType.VIDEO,
  FileType.MUSIC,
  FileType.IMAGE,
  FileType.XLS,
];
/** What opens in the studio panel. */
export const DELIVERABLE_FILE_TYPES: readonly FileType[] = [...TEXT_FILE_TYPES, ...DOCUMENT_FILE_TYPES];
