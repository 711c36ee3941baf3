import { createContext, useContext, useMemo } from 'react';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { UploadFileInfo } from '#pages/core/store/slices/upload-slice.ts';

/** The draft that the surrounding box is for. */
export const DraftContext = createContext('');

export function useDraftFiles(): UploadFileInfo[] {
  const draft = useContext(DraftContext);
  const files = useAppSelector(({ upload }) => upload.files);
  return useMemo(() => files.filter((file) => file.draft === draft), [files, draft]);
}
