import { resolve } from 'node:path';
import { createServer } from 'vite';
import { isDataFolderInUse } from '../service/store/database.ts';
import { buildShell } from './build.ts';
import { findProgram } from './electron-program.ts';
import { failPlainly } from './fail-plainly.ts';
import { freePort } from './free-port.ts';
import { forgetBuild } from './last-build.ts';
import { runApplication, showRunningApplication } from './run-application.ts';

// `npm run dev`: the same application, with pages that reload while you edit them.
async function develop(): Promise<number> {
  Object.assign(process.env, { APP_RUN_MODE: 'development', APP_BUILD_ENV: 'dev' });
  process.env.APP_LOCALE ||= 'en';
  const dataDir = resolve(process.env.APP_DATA_DIR || '.data');
  if (isDataFolderInUse(dataDir)) return showRunningApplication(await findProgram(), dataDir);

  const named = process.env.APP_PAGES_ORIGIN ? Number(new URL(process.env.APP_PAGES_ORIGIN).port) : undefined;
  const port = named ?? (await freePort(3100));
  process.env.APP_PAGES_ORIGIN = `http://127.0.0.1:${port}`;
  const pages = await createServer({ server: { port } });
  await pages.listen();
  console.log(`Pages: ${process.env.APP_PAGES_ORIGIN}`);

  forgetBuild();
  const [program] = await Promise.all([findProgram(), buildShell()]);
  // Builds for development write no log file, so everything is shown.
  const code = await runApplication(program, dataDir, true);
  await pages.close();
  return code;
}

process.exit(await develop().catch(failPlainly));
