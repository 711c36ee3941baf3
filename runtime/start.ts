// Node loads this file before the application. It gives it our module for `require('electron')`, and starts Chromium
// once the application's own code has run and has registered its handlers.
import Module from 'node:module';
import path from 'node:path';
import { isMainThread } from 'node:worker_threads';
import { app } from './application/app.ts';
import { completeProcess } from './application/process-facts.ts';
import { MissingChromium } from './browser/chromium.ts';
import { engine } from './browser/engine.ts';
import { openDevToolsEndpoint } from './devtools-endpoint.ts';
import { electron } from './electron.ts';
import './testing.ts';
import { savePicturesTo } from './pictures.ts';
import { protocol } from './server/protocol.ts';
import { XDisplay } from './windows/x-display.ts';

type Load = (name: string, ...rest: unknown[]) => unknown;

function provideElectron() {
  const loader = Module as unknown as { _load: Load };
  const load = loader._load;
  loader._load = function (name, ...rest) {
    return name === 'electron' || name === 'electron/main' ? electron : load.call(this, name, ...rest);
  };
}

/** Playwright's loader cuts argv up to its own switch, and Electron has the application behind that. */
function placeApplicationForPlaywright() {
  const playwrightSwitch = process.argv.indexOf('--remote-debugging-port=0');
  if (playwrightSwitch > 0) process.argv.splice(playwrightSwitch, 0, ...process.argv.splice(1, 1));
}

async function start() {
  const profile = path.join(app.getPath('sessionData'), 'chromium');
  const { DISPLAY, RUNTIME_HEADLESS } = process.env;
  const isHeadless = app.commandLine.hasSwitch('headless') || !!RUNTIME_HEADLESS || !DISPLAY;
  const answering = engine.start({ profile, isHeadless, answerPage: protocol.answer });
  await Promise.race([engine.launched, answering]);
  completeProcess(engine.facts.version);
  if (!isHeadless) await XDisplay.connect(); // for the size of the screen
  app.becomeReady();
  await answering;
  const { devtools } = await engine.browser;
  devtools.on('close', () => app.chromiumEnded());
  const port = app.commandLine.getSwitchValue('remote-debugging-port');
  if (port) await openDevToolsEndpoint(Number(port));
}

function fail(error: unknown) {
  console.error(error instanceof MissingChromium ? error.message : error);
  process.exit(1);
}

// Worker threads load this file too, and forked processes inherit Node's flags: they get no browser
if (isMainThread) {
  process.execArgv = [];
  completeProcess();
  provideElectron();
  placeApplicationForPlaywright();
  if (process.env['RUNTIME_PICTURES']) savePicturesTo(process.env['RUNTIME_PICTURES']);
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.once(signal, () => app.quit());
  setImmediate(() => start().catch(fail));
}
