import { enableCompileCache } from 'node:module';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { appIdentity } from '#contract/app-identity.ts';
import { readBuildSettings } from '#contract/build-settings.ts';
import { linkOpener } from './server/open-link.ts';
import { PORT_TAKEN } from './server/port-taken.ts';

// `node service/main.ts`: the development service as a process of its own.
// Only what is imported after this line comes from the cache, which halves the time of a start.
enableCompileCache(fileURLToPath(new URL('../.cache/service', import.meta.url)));
const { startService } = await import('./start-service.ts');

const { values } = parseArgs({ options: { port: { type: 'string' } } });
const { env } = process;

const port = Number(values.port ?? env.PORT ?? 3000);
const dataDir = env.APP_DATA_DIR || '.data';

const start = async () =>
  startService({
    port,
    dataDir,
    openLink: linkOpener(env.APP_LINK_COMMAND),
    linkScheme: appIdentity(env.APP_BUILD_ENV || 'test', env.APP_LOCALE || 'en').linkScheme,
    settings: readBuildSettings(env),
  });
const reasons: Readonly<Record<string, string>> = {
  EADDRINUSE: `port ${port} is in use; choose another with --port`,
  'database is locked': `another one uses the data in ${dataDir}; name another folder in APP_DATA_DIR`,
};
const service = await start().catch(({ code = '', message }: NodeJS.ErrnoException) => {
  console.error(`The development service cannot start: ${reasons[code] ?? reasons[message] ?? message}`);
  process.exit(code === 'EADDRINUSE' ? PORT_TAKEN : 1);
});

// The process that started the service reads these lines; the last one says that it listens.
for (const [name, value] of Object.entries(service.environment)) console.log(`${name}=${value}`);
console.log(`APP_SERVICE_ORIGIN=${service.origin}`);

let ending: Promise<void> | undefined;
const end = () => {
  ending ??= service.close().then(() => process.exit(0));
};
for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, end);
// Started over a channel, it ends with its parent, also when that is killed.
process.once('disconnect', end);
