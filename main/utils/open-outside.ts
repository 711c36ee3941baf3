import { shell } from 'electron';
import { OUTSIDE_SCHEMES } from '#contract/bridge/window.ts';
import { logger } from './logger.ts';
import { maskSecrets } from './mask-secrets.ts';

export const mayLeave = (address: string) => OUTSIDE_SCHEMES.includes(URL.parse(address)?.protocol ?? '');

/** Opens an address with the system's browser, mail program or telephone. */
export async function openOutside(address: string) {
  if (!mayLeave(address)) {
    throw new Error(
      `Only web, mail and telephone addresses can be opened, not "${maskSecrets(address).slice(0, 200)}"`,
    );
  }
  await shell.openExternal(address);
}

/** Follows a link that leads out of a page of ours; one that the system should not get goes nowhere. */
export function followOutside(address: string) {
  openOutside(address).catch((error: unknown) => logger.warn({ msg: '[Shell] Link not opened:', error }));
}
