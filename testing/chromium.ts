import { findChromium } from '../runtime/browser/chromium.ts';

function findProgram(): string | undefined {
  try {
    return findChromium();
  } catch {
    return undefined; // tests that need no browser run without it
  }
}

/** How tests start the browser: the machine's own, quiet on the network. */
export const CHROMIUM = {
  executablePath: findProgram(),
  args: ['--disable-background-networking', '--disable-component-update', '--disable-quic', '--disable-sync'],
};
