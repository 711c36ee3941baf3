import { dirname, join, resolve } from 'node:path';
import { app } from 'electron';
import { isDev, isTest } from './env.ts';

/** A data folder of one's own lets several copies run side by side; release builds ignore the variable. */
const dataFolder = (isDev || isTest) && process.env.APP_DATA_DIR ? resolve(process.env.APP_DATA_DIR) : undefined;

/** Moves the data folder of dev and test builds; others keep the one that the installed package defines. */
export function chooseDataFolder(appName: string) {
  if (dataFolder) app.setPath('userData', dataFolder);
  else if (isDev) app.setPath('userData', join(dirname(app.getPath('userData')), appName));
}

export function chooseLogFolder(appName: string): string {
  if (dataFolder) return join(dataFolder, 'logs');
  return process.platform === 'darwin'
    ? join(app.getPath('home'), 'Library', 'Logs', appName)
    : join(app.getPath('appData'), appName, 'logs');
}
