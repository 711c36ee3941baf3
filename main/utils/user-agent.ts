import { app } from 'electron';

/** The user agent of the shell's own requests: the browser's, without the tokens of this application and its runtime. */
export function getStandardUserAgent(): string {
  const browser = app.userAgentFallback.replace(/\borbisk[\w-]*\/[\d.]+\s*/i, '').replace(/\s+Electron\/[\d.]+/, '');
  return `OrbiskAgent ${browser}`;
}
