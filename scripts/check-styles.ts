import { globSync, readFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { TOKEN_NAMES } from '../pages/ui/theme/tokens.ts';

// What no compiler sees: class names and tokens that do not exist, and colours written outside the token table.
const read = (path: string) => readFileSync(path, 'utf8');
const tokens = new Set<string>(TOKEN_NAMES.map((name) => `--${name}`));
const faults: string[] = [];
for (const path of globSync('pages/**/*.css')) {
  const css = read(path).replaceAll(/\/\*[\s\S]*?\*\//g, '');
  const own = new Set(css.match(/--[\w-]+(?=\s*:)/g));
  for (const [, name = ''] of css.matchAll(/var\((--[\w-]+)/g))
    if (!tokens.has(name) && !own.has(name) && !name.startsWith('--local'))
      faults.push(`${path}: unknown token ${name}`);
  for (const [colour] of css.matchAll(/#[\da-f]{3,8}\b|\b(?:rgb|hsl)a?\(/gi))
    faults.push(`${path}: colour ${colour} is no token`);
}
for (const path of globSync('pages/**/*.tsx')) {
  const source = read(path);
  for (const [, local, target = ''] of source.matchAll(/import (\w+) from '([^']+\.module\.css)'/g)) {
    const css = read(target.startsWith('#') ? target.slice(1) : join(dirname(path), target));
    for (const [, name] of source.matchAll(new RegExp(`\\b${local}\\.(\\w+)`, 'g')))
      if (!new RegExp(`\\.${name}\\b`).test(css)) faults.push(`${path}: no class .${name} in ${target}`);
  }
}
for (const fault of faults) console.error(fault);
process.exitCode = faults.length ? 1 : 0;
