import { stopBackgroundShells } from './background-shells.ts';
import { stopForegroundCommands } from './foreground-commands.ts';
import { stopLeftBehind } from './left-behind.ts';

/** Ends everything that agents have started on this machine. Signing out doesn't wait for it. */
export function stopAllCommands() {
  stopForegroundCommands();
  void Promise.all([stopBackgroundShells(), stopLeftBehind()]);
}

let account = '';

/** Another account ends the commands of the one before. An expired session ends none: most people renew it. */
export function startAccount(id: string) {
  if (account && account !== id) stopAllCommands();
  account = id;
}
