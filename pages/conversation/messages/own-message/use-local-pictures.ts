import { useEffect, useState } from 'react';
import type { MessageAttachment } from '#contract/records/message.ts';
import { isLocalPath, localImageToBlobUrl } from '#pages/core/files/local-image.ts';
import { getFileType } from '#pages/base/files/file-kind.ts';
import { FileType } from '#pages/base/files/file-type.ts';

/** Addresses under which pictures of this machine can be shown, by path. */
export function useLocalPictures(attachments: readonly MessageAttachment[]): Readonly<Record<string, string>> {
  const [pictures, setPictures] = useState<Readonly<Record<string, string>>>({});
  const paths = attachments
    .filter(({ file, desktop_path: path }) => path && !file.file_url && isLocalPath(path))
    .filter(({ file }) => getFileType(file.file_name) === FileType.IMAGE)
    .map(({ desktop_path: path }) => path)
    .join('\n');

  useEffect(() => {
    if (!paths) return undefined;
    let isGone = false;
    const addresses: string[] = [];
    const load = async () => {
      for (const path of paths.split('\n')) {
        const address = await localImageToBlobUrl(path);
        if (!address.startsWith('blob:')) continue;
        addresses.push(address);
        if (isGone) URL.revokeObjectURL(address);
        else setPictures((known) => ({ ...known, [path]: address }));
      }
    };
    void load();
    return () => {
      isGone = true;
      for (const address of addresses) URL.revokeObjectURL(address);
    };
  }, [paths]);
  return pictures;
}
