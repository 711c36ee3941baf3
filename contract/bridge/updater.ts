import type { Outcome } from './outcome.ts';
import { event, operation } from './table.ts';

export type UpdateMode = 'default' | 'silent';
/** A release as the update feed describes it. */
export interface UpdateRelease {
  version: string;
  [field: string]: unknown;
}
export interface DownloadProgress {
  percent: number;
  transferred: number;
  total: number;
  bytesPerSecond: number;
}
export type UpdaterStatusEvent =
  | { status: 'checking' }
  | { status: 'available' | 'not-available' | 'downloaded'; info: UpdateRelease }
  | { status: 'downloading'; progress: DownloadProgress }
  | { status: 'error'; error: string };
export type UpdateCheckAnswer = Outcome<
  { updateInfo?: UpdateRelease; cancellationToken: boolean; skipped?: undefined } | { skipped: true; message: string }
>;

/** Answered in every build but dev. */
export const updaterBridge = {
  checkForUpdates: operation<() => UpdateCheckAnswer>('updater:check'),
  downloadUpdate: operation<() => Outcome<{ downloadPath: string[] }>>('updater:download'),
  /** Never answers: the application quits, installs the update and starts again. */
  quitAndInstall: operation<() => void>('updater:quit-and-install'),
  getVersion: operation<() => string>('updater:get-version'),
  onStatusChange: event<UpdaterStatusEvent>('updater:status-changed'),
};

/** Handlers of the shell that no page reaches. */
export const updaterModeBridge = {
  getUpdateMode: operation<() => UpdateMode>('updater:get-mode'),
  setUpdateMode: operation<(mode: UpdateMode) => Outcome<{ mode: UpdateMode }>>('updater:set-mode'),
  isUpdateDownloaded: operation<() => boolean>('updater:is-downloaded'),
};
