import { spawn } from 'node:child_process';
import { app } from 'electron';
import { endForegroundCommands } from '#main/modules/bash/foreground-commands.ts';
import { getProtocolName } from '#main/modules/deeplink/protocol-name.ts';
import { findAppImage } from '#main/utils/app-image.ts';

/** Starts the application again and ends this process at once. */
export function relaunch() {
  endForegroundCommands(); // `app.exit` tells nobody that the application ends
  // `npm start` ends with the application, and its service with it, unless it hears by this code that it goes on.
  if (!app.isPackaged && process.env.APP_RESTART_CODE) {
    app.exit(Number(process.env.APP_RESTART_CODE));
    return;
  }
  // A link that had started the application was followed then.
  const args = process.argv.slice(1).filter((argument) => !argument.startsWith(`${getProtocolName()}:`));
  const image = findAppImage();
  if (image) {
    // The runtime's own way starts from the folder that an AppImage is mounted in, and that goes with this process.
    app.releaseSingleInstanceLock();
    spawn(image.file, args, { detached: true, stdio: 'ignore' }).unref();
  } else {
    app.relaunch({ args });
  }
  app.exit(0);
}
