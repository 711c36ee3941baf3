const STORAGE_SETTINGS = ['OSS_ENDPOINT', 'OSS_ACCESS_KEY_ID', 'OSS_ACCESS_KEY_SECRET', 'OSS_BUCKET', 'OSS_REGION'];
const UTF8_ON_WINDOWS = { PYTHONIOENCODING: 'utf-8', PYTHONUTF8: '1', LANG: 'en_US.UTF-8', LC_ALL: 'en_US.UTF-8' };

/** What a command sees of this process's environment: all but the keys of the object storage. */
export function getCommandEnvironment(added: Readonly<Record<string, string>> = {}): NodeJS.ProcessEnv {
  const environment = { ...process.env };
  for (const name of STORAGE_SETTINGS) delete environment[name];
  // A new shell has been nowhere before: `cd -` would lead to where this process came from.
  delete environment.OLDPWD;
  return { ...environment, ...(process.platform === 'win32' && UTF8_ON_WINDOWS), ...added };
}
