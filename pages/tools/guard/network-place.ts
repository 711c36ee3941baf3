import { isWindows } from '#pages/core/platform.ts';
import { toPlace } from './shell/change-folder.ts';

/**
 * Where a path leads on another machine, read from its text. Merely looking there makes Windows sign the user in to that
 * machine, whoever owns it: so nobody looks before the user has agreed. No machine has a blank in its name, as the comment
 * `// see a/b` has there.
 */
export const networkPlace = (path: string): string | undefined =>
  isWindows() && /^[\\/]{2}[^\s\\/]+[\\/]+[^\\/]/.test(path) ? `/${toPlace('', path)}` : undefined;
