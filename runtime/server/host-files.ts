import { hostMenus, MENU_BAR_HEIGHT } from '../pages/host-menus.ts';
import { hostPage } from '../pages/host-page.ts';
import { watchKeys } from '../pages/browser-keys.ts';

/** What the host page is to Chromium. Profiles made for another manifest are of no use. */
export const HOST_MANIFEST = JSON.stringify({
  name: 'Application',
  version: '1.0.0',
  id: '/',
  scope: '/',
  start_url: '/',
  display: 'standalone',
  display_override: ['unframed'],
  icons: [{ src: '/icon.svg', sizes: 'any', type: 'image/svg+xml' }],
  permissions_policy: {
    'cross-origin-isolated': ['self'],
    'controlled-frame': ['self'],
    'window-management': ['self'],
    fullscreen: ['self'],
    'clipboard-read': ['self'],
    'clipboard-write': ['self'],
    geolocation: ['*'],
    microphone: ['*'],
    camera: ['*'],
  },
});

// Without a size of its own the icon is refused, and the installation fails without a word
const ICON = '<svg xmlns="http://www.w3.org/2000/svg" width="144" height="144"/>';
// Below a transparent view lies the colour of the theme: Chromium gives these windows no transparency
const PAGE =
  '<!doctype html><meta name="color-scheme" content="light dark"><title>Window</title>' +
  '<script src="/host.js"></script><body>';

const FILES: Record<string, [type: string, body: string]> = {
  '/': ['text/html', PAGE],
  '/host.js': [
    'text/javascript',
    `(${String(watchKeys)})(); (${String(hostPage)})(); (${String(hostMenus)})(${MENU_BAR_HEIGHT});`,
  ],
  '/.well-known/manifest.webmanifest': ['application/manifest+json', HOST_MANIFEST],
  '/icon.svg': ['image/svg+xml', ICON],
};

export function hostFile(url: string) {
  const [type, body] = FILES[new URL(url, 'http://host').pathname] ?? FILES['/']!;
  const headers = {
    'content-type': type,
    'cross-origin-opener-policy': 'same-origin',
    'cross-origin-embedder-policy': 'require-corp',
    'cross-origin-resource-policy': 'same-origin',
  };
  return { headers, body };
}
