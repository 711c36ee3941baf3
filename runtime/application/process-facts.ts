import { readFileSync } from 'node:fs';
import path from 'node:path';

const PACKAGE = path.resolve(import.meta.dirname, '../../node_modules/electron');

/** What Electron adds to Node's `process`. */
export function completeProcess(chrome: string) {
  const { version: electron } = JSON.parse(readFileSync(path.join(PACKAGE, 'package.json'), 'utf8'));
  const facts = {
    versions: { ...process.versions, electron, chrome },
    type: 'browser',
    defaultApp: true,
    resourcesPath: path.join(PACKAGE, 'dist/resources'),
  };
  for (const [name, value] of Object.entries(facts))
    Object.defineProperty(process, name, { value, configurable: true });
}
