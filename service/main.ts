import { parseArgs } from 'node:util';
import { readBuildSettings } from '#contract/build-settings.ts';
import { linkOpener } from './open-link.ts';
import { startService } from './start-service.ts';

// `node service/main.ts`: the development service as a process of its own.
const { values } = parseArgs({ options: { port: { type: 'string' } } });
const { env } = process;

const edition = env.APP_LOCALE === 'zh' ? 'orbisk-cn' : 'orbisk';
const build = env.APP_BUILD_ENV || 'test';
const service = await startService({
  port: Number(values.port ?? env.PORT ?? 3000),
  dataDir: env.APP_DATA_DIR || '.data',
  openLink: linkOpener(env.APP_LINK_COMMAND),
  linkScheme: build === 'test' || build === 'staging' ? `${edition}-${build}` : edition,
  settings: readBuildSettings(env),
});

// Whoever started the service reads these lines; the last one says that it listens.
for (const [name, value] of Object.entries(service.environment)) console.log(`${name}=${value}`);
console.log(`APP_SERVICE_ORIGIN=${service.origin}`);

for (const signal of ['SIGINT', 'SIGTERM'] as const) {
  process.once(signal, () => void service.close().then(() => process.exit(0)));
}
