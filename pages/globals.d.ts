import type { Bridge } from '#contract/bridge/bridge.ts';
import type { OverlayFeedback } from '#contract/bridge/browser.ts';
import type { DesktopPlatform } from '#contract/bridge/desktop-platform.ts';
import type { BuildSettings } from '#contract/build-settings.ts';

declare global {
  // The shell's bridge, there before a page's first script runs.
  const desktopAPI: Bridge['desktopAPI'];
  const desktopPlatform: DesktopPlatform;
  const browserAPI: Bridge['browserAPI'];
  const updaterAPI: Bridge['updaterAPI'];
  const deepLinkAPI: Bridge['deepLinkAPI'];
  const tabAPI: Bridge['tabAPI'];
  const toolCallAPI: Bridge['toolCallAPI'];
  const bashToolAPI: Bridge['bashToolAPI'];
  const fileToolAPI: Bridge['fileToolAPI'];
  const websiteToolAPI: Bridge['websiteToolAPI'];
  const loggerAPI: Bridge['loggerAPI'];
  const deployAPI: Bridge['deployAPI'];
  const logViewerAPI: Bridge['logViewerAPI'];
  /** What the shell calls in the page that lies over the agent's browser. */
  var overlayAPI: { readonly showFeedback: (feedback: OverlayFeedback) => void } | undefined;

  /** Written into the bundles by the build. */
  const __BUILD_SETTINGS__: BuildSettings;
  const __BUILD_ENV__: 'dev' | 'test' | 'staging' | 'prod';
  const __BUILD_LOCALE__: 'en' | 'zh';
}
