import { homedir } from 'node:os';
import { resolve } from 'node:path';
import { buildIfChanged } from './build.ts';
import { prepareDataFolder } from './data-folder.ts';
import { findProgram } from './electron-program.ts';
import { runApplication } from './run-application.ts';

// `npm start`: the built application on this machine, with the development service behind it.
const dataDir = resolve(process.env.APP_DATA_DIR || '.data');

const [program] = await Promise.all([findProgram(), buildIfChanged()]);
prepareDataFolder(dataDir, homedir());

process.exit(await runApplication(program, dataDir));
