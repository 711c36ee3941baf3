import { existsSync } from 'node:fs';
import { findChromium } from '../runtime/browser/chromium.ts';

/** Elsewhere than on Linux the machine's Chrome or Edge, where Playwright finds it. */
function findChannel(): 'chrome' | 'msedge' | undefined {
  if (process.platform === 'linux') return undefined;
  return existsSync('/Applications/Google Chrome.app') ? 'chrome' : 'msedge';
}

function findProgram(): string | undefined {
  if (process.platform !== 'linux') return undefined;
  try {
    return findChromium();
  } catch {
    return undefined; // tests that need no browser run without it
  }
}

/** How tests start the browser: the machine's own, quiet on the network. */
export const CHROMIUM = {
  executablePath: findProgram(),
  channel: findChannel(),
  args: ['--disable-background-networking', '--disable-component-update', '--disable-quic', '--disable-sync'],
};
