import { randomUUID } from 'node:crypto';
import { watchKeys } from './browser-keys.ts';
import { createCodec } from './codec.ts';
import { connectWorlds } from './connect-worlds.ts';
import { embedPages } from './embedded-pages.ts';
import { runPreload, type PreloadSettings } from './preload-world.ts';
import { seemVisible } from './seem-visible.ts';
import { watchFiles } from './watch-files.ts';
import { watchTitle } from './watch-title.ts';

/** The world of the preload script, which the page's own scripts can't reach. */
export const PRELOAD_WORLD = 'preload';

/** The scripts that every document of a view starts with, before its own. As in Electron, frames get no preload. */
export function documentScripts(preload: string | undefined, settings: PreloadSettings, isThrottled: boolean) {
  const watch = `(${String(watchKeys)})(); if (window === top) (${String(watchTitle)})();`;
  const awake = isThrottled ? [] : [{ source: `(${String(seemVisible)})()` }];
  if (preload === undefined) return [...awake, { source: watch, worldName: PRELOAD_WORLD }];
  const key = randomUUID();
  const connect = (own: string, other: string) => `(${String(connectWorlds)})('${key}', '${own}', '${other}')`;
  const script = `(require, process, Buffer, global) => { const exports = {}, module = { exports }; ${preload}\n}`;
  const runtime = `(${String(runPreload)})((${String(createCodec)})(), ${connect('preload', 'page')}, (${String(watchFiles)})(), ${JSON.stringify(settings)}, ${script});`;
  return [
    ...awake,
    { source: `if (window === top) { ${connect('page', 'preload')}; (${String(embedPages)})(); }` },
    { source: `${watch} if (window === top) ${runtime}`, worldName: PRELOAD_WORLD },
  ];
}
