import { expect, test, vi } from 'vitest';
import { guardPermissions } from './permissions.ts';

type Details = { requestingUrl?: string; externalURL?: string };
type Check = (page: null, permission: string, origin: string, details: Details) => boolean;
type Request = (page: null, permission: string, answer: (isGranted: boolean) => void, details: Details) => void;
const asked = vi.hoisted(() => ({}) as { check: Check; request: Request });
vi.mock('electron', () => ({
  app: { getAppPath: () => '/nowhere' },
  session: {
    defaultSession: {
      setPermissionCheckHandler: (handler: Check) => (asked.check = handler),
      setPermissionRequestHandler: (handler: Request) => (asked.request = handler),
    },
  },
}));
vi.mock('#main/config/env.ts', () => ({ isDev: false }));

const ours = 'app://./chat';
const foreign = 'https://example.com/';
const uses: [permission: string, requestingUrl: string, isGranted: boolean][] = [
  ['clipboard-sanitized-write', ours, true],
  ['clipboard-sanitized-write', foreign, false],
  ['notifications', foreign, false],
  ['media', foreign, false],
  ['geolocation', foreign, false],
  ['usb', foreign, false],
  ['fullscreen', foreign, true],
];
test.each(uses)('%s for %s: %s', (permission, requestingUrl, isGranted) => {
  guardPermissions();
  const answer = vi.fn();
  asked.request(null, permission, answer, { requestingUrl });
  expect(answer).toHaveBeenCalledExactlyOnceWith(isGranted);
  expect(asked.check(null, permission, new URL(requestingUrl).origin, { requestingUrl })).toBe(isGranted);
});

const links: [externalURL: string | undefined, isGranted: boolean][] = [
  ['mailto:a@example.com', true],
  ['ms-settings:about', false],
  [undefined, false],
];
test.each(links)('a foreign page opens %s: %s', (externalURL, isGranted) => {
  guardPermissions();
  const answer = vi.fn();
  asked.request(null, 'openExternal', answer, { requestingUrl: foreign, externalURL });
  expect(answer).toHaveBeenCalledExactlyOnceWith(isGranted);
});
