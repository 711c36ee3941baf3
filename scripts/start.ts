import { homedir } from 'node:os';
import { resolve } from 'node:path';
import { isDataFolderInUse } from '../service/store/database.ts';
import { prepareDataFolder } from './data-folder.ts';
import { findProgram } from './electron-program.ts';
import { failPlainly } from './fail-plainly.ts';
import { buildIfChanged } from './last-build.ts';
import { runApplication, showRunningApplication } from './run-application.ts';

// `npm start`: the built application on this machine, with the development service behind it. `--headless` hides its
// windows, `--as-built` doesn't look for changes since the last build.
async function start(): Promise<number> {
  const dataDir = resolve(process.env.APP_DATA_DIR || '.data');
  if (isDataFolderInUse(dataDir)) return showRunningApplication(await findProgram(), dataDir);

  const [program] = await Promise.all([findProgram(), process.argv.includes('--as-built') || buildIfChanged()]);
  // Where nobody can click, the slides of the first start would stay for ever.
  const localStorageConfig = program.isHeadless
    ? { isOnboardingCompleted: true, showWebChatHistoryTips: false }
    : undefined;
  prepareDataFolder(dataDir, homedir(), {}, { localStorageConfig });
  return runApplication(program, dataDir);
}

process.exit(await start().catch(failPlainly));
