import { join } from 'node:path';
import { app } from 'electron';

/** A picture that is shipped beside the application's code. */
export function getResourcePath(name: string): string {
  return join(app.isPackaged ? process.resourcesPath : app.getAppPath(), 'resources', name);
}
