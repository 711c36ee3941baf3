import { spawn } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { existsSync, globSync, mkdirSync, readFileSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { readBuildChoice } from './build-settings.ts';

const STAMP = '.cache/built';
const SOURCES = [
  '{contract,inject,main,pages,assets}/**/*',
  'scripts/{build*,diagram-frame,direct-imports,first-*,shell-licenses}.ts',
  'vite*.config.ts',
  'package-lock.json',
];

/** What a build is made from: its sources and its settings. */
export function fingerprint(): string {
  const hash = createHash('sha256').update(JSON.stringify(readBuildChoice()));
  for (const path of globSync(SOURCES).sort()) {
    if (/\.(test|demo)\.tsx?$/.test(path)) continue;
    const { mtimeMs, size } = statSync(path);
    hash.update(`${path}:${size}:${mtimeMs}\n`);
  }
  return hash.digest('hex');
}

export function rememberBuild(madeFrom: string): void {
  mkdirSync('.cache', { recursive: true });
  writeFileSync(STAMP, madeFrom);
}

/** The next start builds again. */
export const forgetBuild = () => rmSync(STAMP, { force: true });

/** Builds in a process of its own: what the bundler takes of memory is free again while the application runs. */
export async function buildIfChanged(): Promise<void> {
  if (existsSync(STAMP) && readFileSync(STAMP, 'utf8') === fingerprint()) return;
  console.log('Building …');
  const [code] = (await once(spawn(process.execPath, ['scripts/build.ts'], { stdio: 'inherit' }), 'exit')) as [number];
  if (code !== 0) throw new Error('The build failed.');
}
