import { existsSync, readFileSync, statSync } from 'node:fs';
import path from 'node:path';

export type PackageFacts = {
  readonly folder: string;
  readonly name: string;
  readonly productName: string;
  readonly version: string;
};

/** Reads the package.json of the application that was given as folder or file. */
export function readPackageFacts(application: string): PackageFacts {
  const start = path.resolve(application);
  let folder = existsSync(start) && statSync(start).isDirectory() ? start : path.dirname(start);
  const first = folder;
  while (!existsSync(path.join(folder, 'package.json'))) {
    if (folder === path.dirname(folder))
      return { folder: first, name: 'Electron', productName: 'Electron', version: '' };
    folder = path.dirname(folder);
  }
  const {
    name = 'Electron',
    productName = name,
    version = '',
  } = JSON.parse(readFileSync(path.join(folder, 'package.json'), 'utf8'));
  return { folder, name, productName, version };
}
