import { userAgentInfo } from '../user-agent-info.ts';

/** The last part of a path with slashes; a path that ends with one comes back whole. */
export function baseName(path: string): string {
  return path.slice(path.lastIndexOf('/') + 1) || path;
}

export function splitExtension(name: string): { ext: string; baseName: string } {
  const dot = name.lastIndexOf('.');
  return dot < 0 ? { ext: '', baseName: name } : { ext: name.slice(dot + 1), baseName: name.slice(0, dot) };
}

export function isAbsolutePath(path: string): boolean {
  return /^(?:\/|[a-z]:[\\/])/i.test(path);
}

/** A path of this machine, written with its separator. */
export function joinPath(folder: string | undefined, name: string | undefined): string {
  if (!folder || !name) return name || folder || '';
  const separator = userAgentInfo.isWindowsUserAgent ? '\\' : '/';
  const [start, end] = [folder, name].map((part) => part.replace(/[\\/]/g, separator)) as [string, string];
  return start.replace(/[\\/]+$/, '') + separator + end.replace(/^[\\/]+/, '');
}
