import { type ChildProcess, spawn } from 'node:child_process';
import { join, resolve } from 'node:path';
import { ApplicationOutput } from './application-output.ts';
import type { Program } from './electron-program.ts';
import { startServiceProcess } from './service-process.ts';

/** The application ends with it to be started again. */
const RESTART_CODE = 75;

function environment(program: Program, dataDir: string): NodeJS.ProcessEnv {
  const env: NodeJS.ProcessEnv = { ...process.env, ...program.env, APP_DATA_DIR: dataDir };
  env.APP_RESTART_CODE = String(RESTART_CODE);
  env.RUNTIME_PROFILE ??= resolve(dataDir, 'chromium'); // so that Chromium starts while the application loads
  if (program.isHeadless) {
    env.RUNTIME_HEADLESS = '1';
    env.RUNTIME_STARTER = String(process.pid);
    env.RUNTIME_PICTURES ??= resolve(dataDir, 'pictures');
    // The first dialog asks about a sign-in that didn't begin with a click in the application. Here nobody can click.
    env.RUNTIME_ANSWERS ??= '[0]';
  }
  return env;
}

/**
 * Runs the built application with a development service beside it, until it ends; answers its exit code. Their
 * consoles go into a file, unless `showsConsole`.
 */
export async function runApplication(program: Program, dataDir: string, showsConsole = false): Promise<number> {
  const env = environment(program, dataDir);
  const output = showsConsole ? undefined : new ApplicationOutput(join(dataDir, 'console.log'));
  const service = await startServiceProcess(env, [program.command, resolve('.')], output);
  Object.assign(env, service.env);
  console.log(`Runtime: ${program.name}`);
  console.log(`Development service: ${env.APP_SERVICE_ORIGIN}`);
  if (output) console.log(`Log: ${output.file}`);
  if (env.APP_LOCALE === 'zh') console.log(`The phone that you sign in with: ${env.APP_SERVICE_ORIGIN}/phone`);
  if (program.isHeadless) {
    console.log('Headless: the application saves a picture of each window that opens.');
    console.log(`To sign in: curl -X POST ${env.APP_SERVICE_ORIGIN}/login`);
  }

  let application: ChildProcess | undefined;
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, () => application?.kill(signal));
  let code: number;
  do {
    application = spawn(program.command, [resolve('.')], {
      stdio: output ? ['inherit', 'pipe', 'pipe'] : 'inherit',
      env,
    });
    output?.keep(application.stdout, application.stderr);
    code = await ended(application);
  } while (code === RESTART_CODE);
  if (application.exitCode && output) {
    console.error(output.reason ?? `The application ended with ${code}. Its log may say why.`);
  }
  await service.stop();
  return code;
}

/** Starts the application once more beside the one that runs, which comes to the front. */
export async function showRunningApplication(program: Program, dataDir: string): Promise<number> {
  console.log(`The application runs already with the data in ${dataDir}; its window comes to the front.`);
  console.log('For a second one beside it, name another folder: APP_DATA_DIR=<folder> npm start');
  return ended(spawn(program.command, [resolve('.')], { stdio: 'ignore', env: environment(program, dataDir) }));
}

async function ended(application: ChildProcess): Promise<number> {
  return new Promise((done) => {
    application.once('error', (error) => {
      console.error(`The application could not be started: ${error.message}`);
      done(1);
    });
    application.once('exit', (exitCode) => done(exitCode ?? 1));
  });
}
