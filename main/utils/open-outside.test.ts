import { expect, test, vi } from 'vitest';
import { guardOutsideSchemes } from './open-outside.ts';

type Handler = (page: unknown, permission: string, answer: (isGranted: boolean) => void, details: object) => void;
const asked = vi.hoisted(() => ({ handler: undefined as Handler | undefined }));
vi.mock('electron', () => ({
  session: { defaultSession: { setPermissionRequestHandler: (handler: Handler) => (asked.handler = handler) } },
}));

const requests: [permission: string, details: object, isGranted: boolean][] = [
  ['openExternal', { externalURL: 'mailto:a@example.com' }, true],
  ['openExternal', { externalURL: 'ms-settings:about' }, false],
  ['openExternal', {}, false],
  ['fullscreen', {}, true],
];
test.each(requests)('a page asks for %s %o: %s', (permission, details, isGranted) => {
  guardOutsideSchemes();
  const answer = vi.fn();
  asked.handler!(undefined, permission, answer, details);
  expect(answer).toHaveBeenCalledExactlyOnceWith(isGranted);
});
