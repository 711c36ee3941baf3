import { app } from 'electron';
import { loadEnv } from './load-env.ts';

// The one file that works when it is imported: no module may read a flag before the environment is complete.
loadEnv(app.getAppPath());

export const buildEnv = process.env.APP_BUILD_ENV;
/** At most one of these is true, and none for a value outside the known set. */
export const isProd = buildEnv === 'prod';
export const isStaging = buildEnv === 'staging';
export const isTest = buildEnv === 'test';
export const isDev = buildEnv === 'dev' || buildEnv === 'development';

export const LOCALE = process.env.APP_LOCALE || 'en';
/** Both are false for a locale other than en and zh. */
export const isEn = LOCALE === 'en';
export const isZh = LOCALE === 'zh';
