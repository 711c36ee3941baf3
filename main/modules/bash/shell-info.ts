import { existsSync } from 'node:fs';

export interface ShellInfo {
  readonly path: string;
  readonly type: 'powershell' | 'cmd' | 'zsh' | 'bash';
  readonly isWindows: boolean;
}

const POWERSHELLS = [
  'C:\\Program Files\\PowerShell\\7\\pwsh.exe',
  'C:\\Program Files (x86)\\PowerShell\\7\\pwsh.exe',
  'C:\\Windows\\System32\\WindowsPowerShell\\v1.0\\powershell.exe',
  'C:\\Windows\\SysWOW64\\WindowsPowerShell\\v1.0\\powershell.exe',
];
const BASHES = ['/bin/bash', '/usr/bin/bash', '/bin/sh'];
const ZSHS = ['/bin/zsh', '/usr/bin/zsh', ...BASHES];
/** Windows' own PowerShell would refuse npm and the like, which are scripts. PowerShell 7 comes with this policy. */
const RUN_SCRIPTS = ['-ExecutionPolicy', 'RemoteSigned'];
const UTF8_POWERSHELL =
  '[Console]::OutputEncoding = [System.Text.Encoding]::UTF8; $OutputEncoding = [System.Text.Encoding]::UTF8;';

const unixType = (path: string) => (path.includes('zsh') ? 'zsh' : 'bash');

function detectWindowsShell(): ShellInfo {
  const powershell = POWERSHELLS.find(existsSync);
  if (powershell) return { path: powershell, type: 'powershell', isWindows: true };
  return { path: process.env.ComSpec || 'C:\\Windows\\System32\\cmd.exe', type: 'cmd', isWindows: true };
}

/** The user's own shell, whatever it is; else a common one of the same kind. The C shells take no such arguments. */
function detectUnixShell(): ShellInfo {
  const own = process.env.SHELL ?? '';
  if (own && !own.endsWith('csh') && existsSync(own)) return { path: own, type: unixType(own), isWindows: false };
  const path = (unixType(own) === 'zsh' ? ZSHS : BASHES).find(existsSync) ?? '/bin/sh';
  return { path, type: unixType(path), isWindows: false };
}

let detected: ShellInfo | undefined;

/** The shell of all commands, detected with the first one. */
export function getShellInfo(): ShellInfo {
  if (detected) return detected;
  detected = process.platform === 'win32' ? detectWindowsShell() : detectUnixShell();
  const { path, type, isWindows } = detected;
  const kind = isWindows ? `Windows ${type === 'cmd' ? 'cmd' : 'PowerShell'}` : 'Unix shell';
  console.log(`[BashExecutor] Detected ${kind}: ${path}${isWindows ? '' : ` (${type})`}`);
  return detected;
}

export function resetShellInfoCache() {
  detected = undefined;
}

/** The command is the last argument, as it stands: no further shell reads it. */
export function getShellAndArgs(command: string, { path, type } = getShellInfo()): [path: string, args: string[]] {
  if (type === 'powershell')
    return [path, ['-NoProfile', '-NonInteractive', ...RUN_SCRIPTS, '-Command', `${UTF8_POWERSHELL} ${command}`]];
  if (type === 'cmd') return [path, ['/c', `chcp 65001 >nul && ${command}`]];
  // A login and interactive shell reads the user's profile, and so finds the user's tools.
  return [path, ['-l', '-i', '-c', command]];
}
