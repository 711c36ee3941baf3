import { rmSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';
import { SHELL_BUNDLES } from '../vite.shell.config.ts';
import { readBuildChoice } from './build-settings.ts';
import { fingerprint, forgetBuild, rememberBuild } from './last-build.ts';

export function buildShell() {
  rmSync('dist', { recursive: true, force: true });
  const modes = Object.keys(SHELL_BUNDLES);
  return Promise.all(modes.map((mode) => build({ configFile: 'vite.shell.config.ts', mode, logLevel: 'warn' })));
}

/** Pages into out/, the shell into dist/, and the choice of build where the shell looks for it. */
async function buildAll(): Promise<void> {
  const madeFrom = fingerprint();
  forgetBuild();
  await Promise.all([build({ logLevel: 'warn' }), buildShell()]);
  const { buildEnv, locale } = readBuildChoice();
  writeFileSync('.env.local', `APP_BUILD_ENV=${buildEnv}\nAPP_LOCALE=${locale}\n`);
  rememberBuild(madeFrom);
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await buildAll();
