export function toForwardSlashes(path = ''): string {
  return path.replaceAll('\\', '/');
}

/** With forward slashes and none at the end; a lone one stays. */
export function trimTrailingSlash(path = ''): string {
  return toForwardSlashes(path.trim()).replace(/(?<=.)\/+$/, '');
}

/** The form in which folders are compared: a drive keeps its slash, and nothing at all is the root. */
export function normalizeDirPath(path = ''): string {
  const plain = toForwardSlashes(path.trim()).replace(/\/+$/, '');
  return /^[a-z]:$/i.test(plain) || !plain ? `${plain}/` : plain;
}
