import { resolve } from 'node:path';
import { build } from 'vite';

export const SCREENS_FOLDER = resolve('.cache/screens');

/** The pages once more, with a module that opens their screens: it finds them in the tables of `app/`. */
export async function buildScreens(): Promise<void> {
  const entryFileNames = ({ name }: { name: string }) => (name === 'screens' ? 'screens.js' : '_next/[name]-[hash].js');
  const input = [resolve('testing/screens.ts')];
  const rolldownOptions = { input, preserveEntrySignatures: 'allow-extension', output: { entryFileNames } } as const;
  await build({ logLevel: 'error', build: { outDir: SCREENS_FOLDER, emptyOutDir: true, rolldownOptions } });
}
