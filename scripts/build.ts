import { rmSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';
import { SHELL_BUNDLES } from '../vite.shell.config.ts';
import { checkForUsers, environmentFile } from './build-settings.ts';
import { failPlainly } from './fail-plainly.ts';
import { fingerprint, forgetBuild, rememberBuild } from './last-build.ts';

export function buildShell() {
  rmSync('dist', { recursive: true, force: true });
  const modes = Object.keys(SHELL_BUNDLES);
  return Promise.all(modes.map((mode) => build({ configFile: 'vite.shell.config.ts', mode, logLevel: 'warn' })));
}

/** Pages into out/, the shell into dist/, and its variables where it looks for them. */
async function buildAll(): Promise<void> {
  const madeFrom = fingerprint();
  forgetBuild();
  await Promise.all([build({ logLevel: 'warn' }), buildShell()]);
  writeFileSync('.env.local', environmentFile());
  rememberBuild(madeFrom);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  try {
    if (process.argv.includes('--installers')) checkForUsers();
    await buildAll();
  } catch (error) {
    failPlainly(error);
  }
}
