const STORAGE_SETTINGS = ['OSS_ENDPOINT', 'OSS_ACCESS_KEY_ID', 'OSS_ACCESS_KEY_SECRET', 'OSS_BUCKET', 'OSS_REGION'];
/** What macOS starts from its desktop knows no language, and so no letters but ASCII. */
const UTF8_ON_MACOS = { LANG: 'en_US.UTF-8' };
const UTF8_ON_WINDOWS = { PYTHONIOENCODING: 'utf-8', PYTHONUTF8: '1', LANG: 'en_US.UTF-8', LC_ALL: 'en_US.UTF-8' };

/** What an AppImage sets for itself. Under zsh many programs take ARGV0 for their own name. */
const APPIMAGE_SETTINGS = ['ARGV0', 'APPDIR', 'APPIMAGE', 'OWD'];

/** An AppImage puts its own programs and libraries first in many lists of folders. */
function leaveAppImage(environment: NodeJS.ProcessEnv) {
  const { APPDIR: folder, APPIMAGE: image } = environment;
  // Alone, the first can be the user's own.
  if (!folder || !image) return;
  const isInside = (path: string) => path === folder || path.startsWith(`${folder}/`);
  for (const [name, value = ''] of Object.entries(environment)) {
    const paths = value.split(':');
    if (!paths.some(isInside)) continue;
    const others = paths.filter((path) => path && !isInside(path));
    if (others.length) environment[name] = others.join(':');
    else delete environment[name];
  }
  for (const name of APPIMAGE_SETTINGS) delete environment[name];
}

/** What a command sees of this process's environment: all but the keys of the object storage. */
export function getCommandEnvironment(added: Readonly<Record<string, string>> = {}): NodeJS.ProcessEnv {
  const environment: NodeJS.ProcessEnv = { ...(process.platform === 'darwin' && UTF8_ON_MACOS), ...process.env };
  leaveAppImage(environment);
  for (const name of STORAGE_SETTINGS) delete environment[name];
  // A new shell has been nowhere before: `cd -` would lead to where this process came from.
  delete environment.OLDPWD;
  return { ...environment, ...(process.platform === 'win32' && UTF8_ON_WINDOWS), ...added };
}
