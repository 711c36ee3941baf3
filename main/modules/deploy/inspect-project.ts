import { readdir, readFile } from 'node:fs/promises';
import { join } from 'node:path';

export interface SourceCheck {
  readonly isSource: boolean;
  readonly reason: string;
  readonly buildCommand?: string;
  /** Where the build leaves what is to be deployed. */
  readonly distDir?: string;
}

const ASSET_FOLDERS = ['assets', 'static', 'css', 'js'];

/** Tells a project that must be built from a folder that can go out as it is. */
export async function checkIfSourceDirectory(folder: string): Promise<SourceCheck> {
  try {
    const names = await readdir(folder);
    if (names.includes('package.json')) {
      const { scripts } = JSON.parse(await readFile(join(folder, 'package.json'), 'utf8')) as {
        scripts?: { build?: string };
      };
      if (scripts?.build) {
        const reason = 'Contains package.json with build script';
        return { isSource: true, reason, buildCommand: 'pnpm build', distDir: 'dist' };
      }
      if (names.includes('node_modules')) return { isSource: true, reason: 'Contains package.json and node_modules' };
    }
    const isSite = names.some((name) => name.endsWith('.html')) && names.some((name) => ASSET_FOLDERS.includes(name));
    const reason = isSite ? 'Contains HTML files and asset directories' : 'No clear source code indicators found';
    return { isSource: false, reason };
  } catch (error) {
    return { isSource: false, reason: `Error: ${error instanceof Error ? error.message : String(error)}` };
  }
}
