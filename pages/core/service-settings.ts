import { type BuildSettings, onServiceOrigin } from '#contract/build-settings.ts';

/** Where the service is and what it shares with this build; in dev and test builds the shell may move it. */
export function serviceSettings(): BuildSettings {
  return onServiceOrigin(__BUILD_SETTINGS__, desktopPlatform.serviceOrigin);
}
