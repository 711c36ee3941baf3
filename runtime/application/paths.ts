import { existsSync, readFileSync } from 'node:fs';
import os from 'node:os';
import path from 'node:path';

const USER_FOLDERS: Record<string, [variable: string, fallback: string]> = {
  desktop: ['XDG_DESKTOP_DIR', 'Desktop'],
  documents: ['XDG_DOCUMENTS_DIR', 'Documents'],
  downloads: ['XDG_DOWNLOAD_DIR', 'Downloads'],
  music: ['XDG_MUSIC_DIR', 'Music'],
  pictures: ['XDG_PICTURES_DIR', 'Pictures'],
  videos: ['XDG_VIDEOS_DIR', 'Videos'],
};

/** The folders of Electron's `app.getPath`. Those that were set hold; the others follow the desktop's own settings. */
export class Paths {
  readonly #set = new Map<string, string>();
  readonly #getName: () => string;

  constructor(getName: () => string) {
    this.#getName = getName;
  }

  set(name: string, folder: string) {
    if (!path.isAbsolute(folder)) throw new Error('Path must be absolute');
    this.#set.set(name, folder);
  }

  get(name: string): string {
    const known = this.#set.get(name) ?? this.#find(name);
    if (known === undefined) throw new Error(`Failed to get '${name}' path`);
    return known;
  }

  #find(name: string): string | undefined {
    if (USER_FOLDERS[name]) return userFolder(...USER_FOLDERS[name]);
    switch (name) {
      case 'home':
        return os.homedir();
      case 'appData':
        return process.env['XDG_CONFIG_HOME'] || path.join(os.homedir(), '.config');
      case 'userData':
        return path.join(this.get('appData'), this.#getName());
      case 'sessionData':
        return this.get('userData');
      case 'logs':
        return path.join(this.get('userData'), 'logs');
      case 'crashDumps':
        return path.join(this.get('userData'), 'Crashpad');
      case 'temp':
        return os.tmpdir();
      case 'exe':
      case 'module':
        return process.execPath;
      default:
        return undefined;
    }
  }
}

/** The user's own names for these folders stand in a file of the desktop. */
function userFolder(variable: string, fallback: string) {
  const settings = process.env['XDG_CONFIG_HOME'] || path.join(os.homedir(), '.config');
  const file = path.join(settings, 'user-dirs.dirs');
  const text = existsSync(file) ? readFileSync(file, 'utf8') : '';
  const [, folder = path.join(os.homedir(), fallback)] = text.match(new RegExp(`^${variable}="(.+)"`, 'm')) ?? [];
  return folder.replace(/^\$HOME/, os.homedir());
}
