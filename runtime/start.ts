import { createRequire } from 'node:module';
import Module from 'node:module';
import path from 'node:path';
import { completeProcess } from './application/process-facts.ts';
import { application, isHeadless, switches } from './application/start-arguments.ts';
import { MissingChromium } from './browser/chromium.ts';
import { engine } from './browser/engine.ts';
import { isProfileInUse, readChromiumVersion } from './browser/profile.ts';
import { protocol } from './server/protocol.ts';

type Load = (name: string, parent?: unknown, isMain?: boolean) => unknown;
const loader = Module as unknown as { _load: Load };
const require = createRequire(import.meta.url);

/** Gives the application our module for `require('electron')`. It is large, so the first one who asks loads it. */
export function provideElectron() {
  try {
    completeProcess(readChromiumVersion());
  } catch (error) {
    fail(error);
  }
  const load = loader._load;
  loader._load = function (name, ...rest) {
    if (name !== 'electron' && name !== 'electron/main') return load.call(this, name, ...rest);
    return (require('./electron.ts') as typeof import('./electron.ts')).electron;
  };
}

/** Where Chromium's data are to lie, if that is known before the application says where its own are. */
function knownProfile() {
  const userData = switches.get('user-data-dir');
  return process.env['RUNTIME_PROFILE'] ?? (userData && path.join(path.resolve(userData), 'chromium'));
}

/** Runs the application, and Chromium beside it, or after it where the profile isn't known yet. */
export async function run() {
  const profile = knownProfile();
  // Of a second start the application may know, and end it
  if (profile && !isProfileInUse(profile)) await launch(profile).catch(fail);

  const ownPlace = process.argv.indexOf(path.join(import.meta.dirname, 'launcher/run.cjs'));
  if (ownPlace > 0) process.argv.splice(ownPlace, 1);
  process.nextTick(() => {
    setImmediate(() => void start(profile).catch(fail)); // the application has registered its handlers by then
    loader._load(path.resolve(application), null, true);
  });
}

async function launch(profile: string) {
  const answering = engine.start({ profile, isHeadless, answerPage: protocol.answer });
  answering.catch(fail);
  await Promise.race([engine.launched, answering]);
}

/** Where nobody sees the windows, nobody can close them: they end with the process that has this id. */
function endWith(starter: number) {
  const look = () => {
    try {
      process.kill(starter, 0);
    } catch {
      process.kill(process.pid, 'SIGTERM');
    }
  };
  setInterval(look, 1_000).unref();
}

async function start(knownPlace: string | undefined) {
  const starter = process.env['RUNTIME_STARTER'];
  if (starter) endWith(Number(starter));
  const { app } = await import('./application/app.ts');
  if (!engine.isStarted) await launch(knownPlace ?? path.join(app.getPath('sessionData'), 'chromium'));
  if (!isHeadless) await (await import('./windows/x-display.ts')).XDisplay.connect(); // for the size of the screen
  app.becomeReady();

  const { ended } = await engine.browser;
  void ended.then((how) => app.chromiumEnded(how));
  const port = switches.get('remote-debugging-port');
  if (port !== undefined) await (await import('./devtools-endpoint.ts')).openDevToolsEndpoint(Number(port));
}

function fail(error: unknown) {
  console.error(error instanceof MissingChromium ? error.message : error);
  process.exit(1);
}
