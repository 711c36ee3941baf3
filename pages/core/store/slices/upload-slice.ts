import { createSlice, type PayloadAction } from '@reduxjs/toolkit';

/** GONE: it was to stay where it lay on this machine, and is there no longer. */
export const UploadStatus = { UPLOADING: 'uploading', DONE: 'done', RETRY: 'retry', GONE: 'gone' } as const;
export type UploadStatus = (typeof UploadStatus)[keyof typeof UploadStatus];

/** The files attached to drafts, also to those that are not on screen. */
export interface UploadState {
  files: UploadFileInfo[];
  uploadStatusInfo: Record<string, UploadStatusEntry>;
}

export interface UploadFileInfo {
  uuid: string;
  /** The draft that it is attached to. */
  draft?: string;
  fileName: string;
  file?: File;
  fileUrl?: string;
  fileSize?: number;
  /** The extension, in lower case. */
  fileType?: string;
  uploadType?: string;
  height?: number;
  width?: number;
  localPath?: string;
  isTempFile?: boolean;
  fileID?: string;
  ossPath?: string;
}

export interface UploadStatusEntry {
  /** Percent. */
  progress: number;
  status: UploadStatus;
}

const initialState: UploadState = { files: [], uploadStatusInfo: {} };

export const uploadSlice = createSlice({
  name: 'upload',
  initialState,
  reducers: {
    /** A file that is listed already starts again. */
    addFile(state, { payload: file }: PayloadAction<UploadFileInfo>) {
      if (!file?.uuid) return;
      state.uploadStatusInfo[file.uuid] = { progress: 0, status: UploadStatus.UPLOADING };
      const place = state.files.findIndex(({ uuid }) => uuid === file.uuid);
      state.files.splice(place < 0 ? state.files.length : place, 1, file);
    },
    /** The files of one draft join another. */
    moveFiles(state, { payload: { from, to } }: PayloadAction<{ from: string; to: string }>) {
      for (const file of state.files) if (file.draft === from) file.draft = to;
    },
    removeFile(state, { payload }: PayloadAction<string>) {
      state.files = state.files.filter(({ uuid }) => uuid !== payload);
      delete state.uploadStatusInfo[payload];
    },
    /** `progress` is a share of 1. */
    updateProgress(state, { payload }: PayloadAction<{ uuid: string; progress: number }>) {
      const entry = (state.uploadStatusInfo[payload.uuid] ??= { progress: 0, status: UploadStatus.UPLOADING });
      entry.progress = Math.round(payload.progress * 100);
    },
    updateStatus(state, { payload: { uuid, status } }: PayloadAction<{ uuid: string; status: UploadStatus }>) {
      if (!state.files.some((file) => file.uuid === uuid)) return;
      const progress = status === UploadStatus.DONE ? 100 : (state.uploadStatusInfo[uuid]?.progress ?? 0);
      state.uploadStatusInfo[uuid] = { progress, status };
    },
    updateFileInfo(state, { payload }: PayloadAction<{ uuid: string; fileID: string | number; ossPath: string }>) {
      const file = state.files.find(({ uuid }) => uuid === payload.uuid);
      if (!file) return;
      file.fileID = String(payload.fileID);
      file.ossPath = String(payload.ossPath);
    },
  },
});
export const uploadActions = uploadSlice.actions;
