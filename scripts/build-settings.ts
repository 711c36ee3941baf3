import { existsSync, readFileSync } from 'node:fs';
import { type BuildSettings, missingVariables, readBuildSettings } from '../contract/build-settings.ts';
import { parseEnvFile } from '../main/config/load-env.ts';

export interface BuildChoice {
  readonly buildEnv: 'dev' | 'test' | 'staging' | 'prod';
  readonly locale: 'en' | 'zh';
  readonly settings: BuildSettings;
}

/** What a build is made for; a test build if nothing is said. */
export function readBuildChoice(): BuildChoice {
  const { buildEnv, locale, variables } = readVariables();
  return { buildEnv, locale, settings: readBuildSettings(variables) };
}

/** They come from the process, else from the environment's file. */
function readVariables() {
  const buildEnv = (process.env.APP_BUILD_ENV || 'test') as BuildChoice['buildEnv'];
  const locale = (process.env.APP_LOCALE || 'en') as BuildChoice['locale'];
  const types = { dev: 'development', test: 'test', staging: 'staging', prod: 'production' };
  if (!(buildEnv in types)) throw new Error(`APP_BUILD_ENV is dev, test, staging or prod, not "${buildEnv}"`);
  if (locale !== 'en' && locale !== 'zh') throw new Error(`APP_LOCALE is en or zh, not "${String(locale)}"`);
  const file = `.env.${locale}.${types[buildEnv]}`;
  const fromFile = parseEnvFile(existsSync(file) ? readFileSync(file, 'utf8') : '');
  const variables: Readonly<Record<string, string | undefined>> = { ...Object.fromEntries(fromFile), ...process.env };
  return { buildEnv, locale, variables };
}

/** Refuses to build what would not work for users. */
export function checkForUsers(): void {
  const { buildEnv, locale, variables } = readVariables();
  if (buildEnv !== 'staging' && buildEnv !== 'prod') return;
  const missing = missingVariables(buildEnv, locale, variables);
  if (missing.length > 0) throw new Error(`A ${buildEnv} build also needs these variables:\n${missing.join('\n')}`);
}

/** Where the shell uploads the agent's files to. It reads them when it starts; the pages never see them. */
const STORAGE_VARIABLES = ['OSS_ENDPOINT', 'OSS_ACCESS_KEY_ID', 'OSS_ACCESS_KEY_SECRET', 'OSS_BUCKET', 'OSS_REGION'];

/** What an installed application finds beside its code. */
export function environmentFile(): string {
  const { buildEnv, locale, variables } = readVariables();
  const storage = STORAGE_VARIABLES.flatMap((name) => (variables[name] ? [`${name}=${variables[name]}`] : []));
  return [`APP_BUILD_ENV=${buildEnv}`, `APP_LOCALE=${locale}`, ...storage, ''].join('\n');
}

/** The choice as constants that both sides' bundles carry. */
export function buildConstants({ buildEnv, locale, settings }: BuildChoice): Record<string, string> {
  return {
    __BUILD_SETTINGS__: JSON.stringify(settings),
    __BUILD_ENV__: JSON.stringify(buildEnv),
    __BUILD_LOCALE__: JSON.stringify(locale),
  };
}
