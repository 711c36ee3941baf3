import { createContext, useContext, useMemo } from 'react';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { UploadFileInfo } from '#pages/core/store/slices/upload-slice.ts';
import { useUploadPreCheck } from '#pages/core/uploads/use-upload-pre-check.ts';

export interface DraftBox {
  /** What is written in the box. */
  readonly draft: string;
  /** Its files go to the service as they join it; otherwise the agent finds them on this machine. */
  readonly uploadsFiles?: boolean;
}

/** The box around an element that shows or takes its files. */
export const DraftContext = createContext<DraftBox>({ draft: '' });

export function useDraftFiles(): UploadFileInfo[] {
  const { draft } = useContext(DraftContext);
  const files = useAppSelector(({ upload }) => upload.files);
  return useMemo(() => files.filter((file) => file.draft === draft), [files, draft]);
}

export const useHasFiles = (draft: string): boolean =>
  useAppSelector(({ upload }) => upload.files.some((file) => file.draft === draft));

/** The way of a file into a box; it answers whether the file was taken. */
export function useAttachFile({ draft, uploadsFiles }: DraftBox) {
  const { attachFile, onBeforeUpload } = useUploadPreCheck(draft);
  return uploadsFiles ? onBeforeUpload : attachFile;
}
