import { existsSync, realpathSync } from 'node:fs';
import { sep } from 'node:path';
import { app } from 'electron';

interface AppImage {
  /** The file that the user started. */
  readonly file: string;
  /** Where its content lies, only while it runs. */
  readonly mounted: string;
}

/** What this application runs from, if it came as an AppImage. */
export function findAppImage(): AppImage | undefined {
  const { APPIMAGE: file, APPDIR: mounted } = process.env;
  if (!app.isPackaged || !file || !mounted || !existsSync(mounted)) return undefined;
  // Started from a terminal inside another AppImage, we inherit the names of that one.
  return process.execPath.startsWith(realpathSync(mounted) + sep) ? { file, mounted } : undefined;
}
