import { AttachmentType, type MessageAttachment } from '#contract/records/message.ts';
import { getFileType } from './file-kind.ts';
import { FileType } from './file-type.ts';

interface Upload {
  readonly fileName: string;
  /** Path in the service's storage, known once the upload has finished. */
  readonly ossPath?: string;
}

/** The attachments of a message: every file that has been uploaded; nothing when there is none. */
export function attachmentsFromUploads(files: readonly Upload[] | undefined): MessageAttachment[] | undefined {
  const attachments = (files ?? []).flatMap(({ fileName, ossPath }) =>
    ossPath
      ? {
          file: { file_name: fileName, file_url: ossPath },
          attachment_type: getFileType(fileName) === FileType.IMAGE ? AttachmentType.Image : AttachmentType.Doc,
        }
      : [],
  );
  return attachments.length > 0 ? attachments : undefined;
}
