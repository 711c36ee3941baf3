import { type ChildProcess, spawn } from 'node:child_process';
import { createInterface } from 'node:readline';
import { parseOrigin } from '../contract/build-settings.ts';
import { PORT_TAKEN } from '../service/server/port-taken.ts';
import type { ApplicationOutput } from './application-output.ts';
import { freePort } from './free-port.ts';

export interface ServiceProcess {
  /** What the application must know of it: its origin and the object storage's settings. */
  readonly env: Readonly<Record<string, string>>;
  readonly stop: () => Promise<void>;
}

/** Starts the development service, or takes the one that the environment names. `application` opens sign-in links. */
export async function startServiceProcess(
  env: NodeJS.ProcessEnv,
  application: readonly string[],
  output?: ApplicationOutput,
): Promise<ServiceProcess> {
  if (env.APP_SERVICE_ORIGIN) {
    const origin = parseOrigin('APP_SERVICE_ORIGIN', env.APP_SERVICE_ORIGIN);
    return { env: { APP_SERVICE_ORIGIN: origin }, stop: () => Promise.resolve() };
  }
  for (;;) {
    const port = await freePort(3000);
    const child = spawn(process.execPath, ['service/main.ts', '--port', String(port)], {
      // The last one is a channel that breaks with this process: the service ends then too.
      stdio: ['ignore', 'pipe', output ? 'pipe' : 'inherit', 'ipc'],
      env: { ...env, APP_SERVICE_ORIGIN: `http://127.0.0.1:${port}`, APP_LINK_COMMAND: JSON.stringify(application) },
    });
    output?.keep(child.stderr);
    try {
      return { env: await readSettings(child, output), stop: () => end(child) };
    } catch (error) {
      // Another application that was started in the same moment has been quicker.
      if (child.exitCode !== PORT_TAKEN) throw error;
    }
  }
}

/** The service prints `NAME=value` lines, its origin last. */
async function readSettings(child: ChildProcess, output?: ApplicationOutput): Promise<Record<string, string>> {
  const settings: Record<string, string> = {};
  if (!child.stdout) throw new Error('The development service has no output');
  const failed = new Promise<never>((_done, fail) => {
    child.once('close', (code) => fail(new Error(output?.lastWords || `The development service ended with ${code}`)));
  });
  const ready = (async () => {
    for await (const line of createInterface({ input: child.stdout as NodeJS.ReadableStream })) {
      const [, name, value = ''] = /^([A-Z_]+)=(.*)$/.exec(line) ?? [];
      if (name) settings[name] = value;
      if (name === 'APP_SERVICE_ORIGIN') return settings;
    }
    return failed;
  })();
  return Promise.race([ready, failed]);
}

async function end(child: ChildProcess): Promise<void> {
  if (child.exitCode !== null) return;
  const ended = new Promise((done) => child.once('exit', done));
  child.kill('SIGTERM');
  await ended;
}
