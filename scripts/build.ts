import { createHash } from 'node:crypto';
import { existsSync, globSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { build } from 'vite';
import { SHELL_BUNDLES } from '../vite.shell.config.ts';
import { readBuildChoice } from './build-settings.ts';

const STAMP = '.cache/built';
const SOURCES = ['{contract,main,pages,assets}/**/*', 'scripts/build*.ts', 'vite*.config.ts', 'package-lock.json'];

/** What the last build was made from: its sources and its settings. */
function fingerprint(): string {
  const hash = createHash('sha256').update(JSON.stringify(readBuildChoice()));
  for (const path of globSync(SOURCES).sort()) {
    if (/\.(test|demo)\.tsx?$/.test(path)) continue;
    const { mtimeMs, size } = statSync(path);
    hash.update(`${path}:${size}:${mtimeMs}\n`);
  }
  return hash.digest('hex');
}

/** The next start builds again. */
export const forgetBuild = () => rmSync(STAMP, { force: true });

export function buildShell() {
  rmSync('dist', { recursive: true, force: true });
  const modes = Object.keys(SHELL_BUNDLES);
  return Promise.all(modes.map((mode) => build({ configFile: 'vite.shell.config.ts', mode, logLevel: 'warn' })));
}

/** Pages into out/, the shell into dist/, and the choice of build where the shell looks for it. */
export async function buildAll(): Promise<void> {
  const made = fingerprint();
  forgetBuild();
  await Promise.all([build({ logLevel: 'warn' }), buildShell()]);
  const { buildEnv, locale } = readBuildChoice();
  writeFileSync('.env.local', `APP_BUILD_ENV=${buildEnv}\nAPP_LOCALE=${locale}\n`);
  mkdirSync('.cache', { recursive: true });
  writeFileSync(STAMP, made);
}

export async function buildIfChanged(): Promise<void> {
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === fingerprint()) return;
  console.log('Building …');
  await buildAll();
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await buildAll();
