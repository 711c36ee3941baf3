import { spawn } from 'node:child_process';
import { resolve } from 'node:path';
import type { Program } from './electron-program.ts';
import { startServiceProcess } from './service-process.ts';

/** No display, or none wanted: only the stand-in of Electron can run so. */
const isHeadless = () =>
  process.platform === 'linux' &&
  (!(process.env.DISPLAY || process.env.WAYLAND_DISPLAY) || process.argv.includes('--headless'));

/** Runs the built application with a development service beside it, until it ends; answers its exit code. */
export async function runApplication(program: Program, dataDir: string): Promise<number> {
  const env: NodeJS.ProcessEnv = { ...process.env, ...program.env, APP_DATA_DIR: dataDir };
  env.RUNTIME_PROFILE ??= resolve(dataDir, 'chromium'); // so that Chromium starts while the application loads
  if (isHeadless()) {
    env.RUNTIME_PICTURES ??= resolve(dataDir, 'pictures');
    env.RUNTIME_HEADLESS = '1';
  }
  const service = await startServiceProcess(env, [program.command, resolve('.')]);
  Object.assign(env, service.env);
  console.log(`Runtime: ${program.name}`);
  console.log(`Development service: ${env.APP_SERVICE_ORIGIN}`);
  if (isHeadless()) {
    console.log(
      'There is no display: the application runs without one and saves a picture of each window as it opens.',
    );
    console.log('It prints each address that it opens; a POST to the one of the sign-in page signs in.');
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
  return code;
}
