import { spawn } from 'node:child_process';
import { homedir } from 'node:os';
import { resolve } from 'node:path';
import { buildIfChanged } from './build.ts';
import { prepareDataFolder } from './data-folder.ts';
import { findProgram } from './electron-program.ts';
import { startServiceProcess } from './service-process.ts';

// `npm start`: the built application on this machine, with the development service behind it.
const dataDir = resolve(process.env.APP_DATA_DIR || '.data');
const isHeadless =
  process.platform === 'linux' &&
  (!(process.env.DISPLAY || process.env.WAYLAND_DISPLAY) || process.argv.includes('--headless'));

const [program] = await Promise.all([findProgram(), buildIfChanged()]);
prepareDataFolder(dataDir, homedir());

const env: NodeJS.ProcessEnv = { ...process.env, ...program.env, APP_DATA_DIR: dataDir };
if (isHeadless) {
  env.RUNTIME_PICTURES ??= resolve(dataDir, 'pictures');
  env.RUNTIME_HEADLESS = '1';
}
const service = await startServiceProcess(env, [program.command, resolve('.')]);
Object.assign(env, service.env);

console.log(`Runtime: ${program.name}`);
console.log(`Development service: ${service.env.APP_SERVICE_ORIGIN}`);
if (isHeadless) {
  console.log('There is no display: the application runs without one and saves a picture of each window as it opens.');
  console.log(`To sign in: curl -X POST ${service.env.APP_SERVICE_ORIGIN}/login`);
}

const application = spawn(program.command, [resolve('.')], { stdio: 'inherit', env });
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => application.kill(signal));
const code = await new Promise<number>((done) => {
  application.once('error', (error) => {
    console.error(`The application could not be started: ${error.message}`);
    done(1);
  });
  application.once('exit', (exitCode) => done(exitCode ?? 1));
});
await service.stop();
process.exit(code);
