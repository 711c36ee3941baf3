import type { BuildSettings } from '#contract/build-settings.ts';

declare global {
  /** Written into the bundles by the build. */
  const __BUILD_SETTINGS__: BuildSettings;
}
