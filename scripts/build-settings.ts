import { existsSync, readFileSync } from 'node:fs';
import { type BuildSettings, readBuildSettings } from '../contract/build-settings.ts';

export interface BuildChoice {
  readonly buildEnv: 'dev' | 'test' | 'staging' | 'prod';
  readonly locale: 'en' | 'zh';
  readonly settings: BuildSettings;
}

/** What a build is made for: its variables come from the process, else from the environment's file, else it is a test build. */
export function readBuildChoice(): BuildChoice {
  const buildEnv = (process.env.APP_BUILD_ENV || 'test') as BuildChoice['buildEnv'];
  const locale = (process.env.APP_LOCALE || 'en') as BuildChoice['locale'];
  const types = { dev: 'development', test: 'test', staging: 'staging', prod: 'production' };
  if (!(buildEnv in types)) throw new Error(`APP_BUILD_ENV is dev, test, staging or prod, not "${buildEnv}"`);
  if (locale !== 'en' && locale !== 'zh') throw new Error(`APP_LOCALE is en or zh, not "${String(locale)}"`);
  const file = `.env.${locale}.${types[buildEnv]}`;
  const lines = existsSync(file) ? readFileSync(file, 'utf8').split('\n') : [];
  const fromFile = Object.fromEntries(
    lines.flatMap((line) => {
      const [, name, value] = /^\s*([A-Z_]+)\s*=\s*(.*?)\s*$/.exec(line) ?? [];
      return name ? [[name, value]] : [];
    }),
  );
  return { buildEnv, locale, settings: readBuildSettings({ ...fromFile, ...process.env }) };
}

/** The choice as constants that both sides' bundles carry. */
export function buildConstants({ buildEnv, locale, settings }: BuildChoice): Record<string, string> {
  return {
    __BUILD_SETTINGS__: JSON.stringify(settings),
    __BUILD_ENV__: JSON.stringify(buildEnv),
    __BUILD_LOCALE__: JSON.stringify(locale),
  };
}
