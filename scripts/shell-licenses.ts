import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Plugin } from 'vite';

interface PackageFile {
  readonly name: string;
  readonly version: string;
  /** Old packages have a list of names or records. */
  readonly license?: unknown;
}

/** The licence texts of the packages in a bundle. `build.license`, which writes those of the pages, fails at a licence that is a list. */
export const shellLicenses = (fileName: string): Plugin => ({
  name: 'shell-licenses',
  enforce: 'post',
  generateBundle(_options, bundle) {
    const modules = Object.values(bundle).flatMap((output) => (output.type === 'chunk' ? output.moduleIds : []));
    const folders = modules.flatMap((id) => /^\0?(.*\/node_modules\/(?:@[^/]+\/)?[^/]+)\//.exec(id)?.[1] ?? []);
    const source = [...new Set(folders)].toSorted().map(describe).join('\n\n');
    if (source) this.emitFile({ type: 'asset', fileName, source: `# Licenses\n\n${source}\n` });
  },
});

function describe(folder: string): string {
  const { name, version, license } = JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8')) as PackageFile;
  const files = readdirSync(folder).filter((file) => /^(licen[cs]e|copying|notice)/i.test(file));
  const identifier = typeof license === 'string' ? license : JSON.stringify(license);
  const texts = files.map((file) => readFileSync(join(folder, file), 'utf8').trim());
  return [`## ${name} - ${version} (${identifier})`, ...texts].join('\n\n');
}
