import fs from 'node:fs';

/** Electron's `fs` takes a file whose name ends in ".asar" for a folder. What belongs to the user is what it is. */
const plainFs = (process.getBuiltinModule('original-fs') as typeof fs | undefined) ?? fs;

export const { createReadStream, createWriteStream, lstatSync, readdirSync, statSync } = plainFs;
export const {
  access,
  chmod,
  chown,
  copyFile,
  lstat,
  mkdir,
  open,
  opendir,
  readdir,
  readFile,
  readlink,
  realpath,
  rename,
  rm,
  stat,
  symlink,
  truncate,
  writeFile,
} = plainFs.promises;
