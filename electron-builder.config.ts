// Installers: `APP_BUILD_ENV=prod APP_LOCALE=en npm run dist`. They carry the build in dist/ and out/, and `.env.local`,
// which tells the application what it was built for.
import type { Configuration } from 'electron-builder';
import { appIdentity } from './contract/app-identity.ts';
import { readBuildChoice } from './scripts/build-settings.ts';

const { buildEnv, locale, settings } = readBuildChoice();
const { appName, appId, linkScheme } = appIdentity(buildEnv, locale);

const config: Configuration = {
  appId,
  productName: appName,
  protocols: [{ name: appName, schemes: [linkScheme] }],
  directories: { buildResources: 'resources', output: '.cache/installers' },
  files: ['dist/**', 'out/**', '.env.local', 'package.json', 'pages/icons/LICENSES.md', '!**/*.map'],
  extraResources: [{ from: 'resources', to: 'resources', filter: ['tray*'] }],
  asarUnpack: ['dist/search-worker.cjs', 'node_modules/@vscode/ripgrep*/**'],
  // The installed program can't be made to run other scripts, with the rights that the user gave to this one.
  electronFuses: {
    runAsNode: false,
    enableNodeOptionsEnvironmentVariable: false,
    enableNodeCliInspectArguments: false,
  },
  publish: {
    provider: 'generic',
    url: `${settings.updateFeedOrigin}/public/orbisk-agent-${buildEnv}/release`,
    channel: buildEnv === 'prod' ? 'latest' : buildEnv,
  },
  mac: { target: ['dmg', 'zip'], category: 'public.app-category.productivity' },
  win: { target: 'nsis' },
  linux: { target: ['AppImage', 'deb'], category: 'Office', icon: 'icons', syncDesktopName: true },
};

export default config;
