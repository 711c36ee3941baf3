import { type BuildSettings, onServiceOrigin } from '#contract/build-settings.ts';
import { isDev, isTest } from './env.ts';

/** Origin of a service on this machine; release builds ignore the variable. */
export const serviceOrigin =
  (isDev || isTest) && process.env.APP_SERVICE_ORIGIN ? process.env.APP_SERVICE_ORIGIN : undefined;

/** Every address of the service that the shell speaks to. */
export const serviceSettings: BuildSettings = onServiceOrigin(__BUILD_SETTINGS__, serviceOrigin);

/** The service's web base, without a trailing slash. */
export const DOMAIN_URL = serviceSettings.siteOrigin;
