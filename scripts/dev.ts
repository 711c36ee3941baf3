import { resolve } from 'node:path';
import { createServer } from 'vite';
import { buildShell, forgetBuild } from './build.ts';
import { findProgram } from './electron-program.ts';
import { freePort } from './free-port.ts';
import { runApplication } from './run-application.ts';

// `npm run dev`: the same application, with pages that reload while you edit them.
Object.assign(process.env, { APP_RUN_MODE: 'development', APP_BUILD_ENV: 'dev' });
process.env.APP_LOCALE ||= 'en';

const named = process.env.APP_PAGES_ORIGIN ? Number(new URL(process.env.APP_PAGES_ORIGIN).port) : undefined;
const port = named ?? (await freePort(3100));
process.env.APP_PAGES_ORIGIN = `http://127.0.0.1:${port}`;
const pages = await createServer({ server: { port } });
await pages.listen();
console.log(`Pages: ${process.env.APP_PAGES_ORIGIN}`);

forgetBuild();
const [program] = await Promise.all([findProgram(), buildShell()]);
const dataDir = resolve(process.env.APP_DATA_DIR || '.data');
const code = await runApplication(program, dataDir);
await pages.close();
process.exit(code);
