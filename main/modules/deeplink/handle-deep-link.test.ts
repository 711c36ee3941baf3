import { beforeEach, expect, test, vi } from 'vitest';

const shell = vi.hoisted(() => ({
  tokens: {} as { accessToken?: string; idToken?: string },
  user: {},
  questions: 0,
  answer: 1,
  isDiskFull: false,
}));
vi.mock('electron', () => ({
  dialog: {
    showMessageBox: async () => {
      shell.questions += 1;
      return { response: shell.answer };
    },
  },
}));
vi.mock('#main/config/env.ts', () => ({ buildEnv: 'prod', LOCALE: 'en' }));
vi.mock('#main/config/service.ts', () => ({ DOMAIN_URL: 'https://site.example' }));
vi.mock('#main/modules/store/settings-store.ts', () => ({
  getTokens: () => shell.tokens,
  setTokens: (tokens: object) => {
    if (shell.isDiskFull) throw new Error('ENOSPC');
    shell.tokens = tokens;
  },
  getUserInfo: () => shell.user,
  setUserInfo: (patch: object) => Object.assign(shell.user, patch),
  getPageLanguage: () => 'en',
}));
const { noteOpenedAddress } = await import('./expected-sign-in.ts');
const { handleDeepLink } = await import('./handle-deep-link.ts');

const idTokenOf = (account: string) => `e30.${Buffer.from(JSON.stringify({ sub: account })).toString('base64url')}.s`;
const signInLink = (accessToken: string, account = 'ann') =>
  `orbisk://auth-callback?accessToken=${accessToken}&idToken=${idTokenOf(account)}`;

/** A window of the given type, and what happened to it. */
function open(type: 'login' | 'main') {
  const events: string[] = [];
  const page = {
    isDestroyed: () => false,
    isLoading: () => false,
    send: (channel: string, payload?: unknown) =>
      events.push(payload ? `${channel} ${JSON.stringify(payload)}` : channel),
  };
  const window = { webContents: page } as never;
  const windows = {
    getMainWindow: () => window,
    getWindowByType: () => (type === 'main' ? window : undefined),
    switchToMainWindow: async () => void events.push('switch'),
    bringToFront: () => void events.push('front'),
    startPagesAnew: () => void events.push('reload'),
  };
  return { events, handle: (link: string) => handleDeepLink(link, windows) };
}

beforeEach(() => {
  Object.assign(shell, { tokens: {}, user: {}, questions: 0, answer: 1, isDiskFull: false });
  vi.useRealTimers();
  noteOpenedAddress('https://site.example/login');
});

test('the sign-in that was started here ends in the main window', async () => {
  const { events, handle } = open('login');
  await handle(signInLink('t1'));
  expect(shell.tokens).toEqual({ accessToken: 't1', idToken: idTokenOf('ann') });
  expect(events).toEqual(['auth:signing-in', 'switch']);
  expect(shell.questions).toBe(0);
});

test('a sign-in that a full disk cannot keep is no dead end', async () => {
  shell.isDiskFull = true;
  const { events, handle } = open('login');
  await handle(signInLink('t1'));
  expect(events).toEqual(['auth:callback-error {"error":"sign-in-not-saved"}']);
});

test('tokens that nobody waits for change nothing unless the user agrees', async () => {
  const { events, handle } = open('main');
  await handle(signInLink('t1'));
  await handle(signInLink('t1'));
  expect(shell.questions).toBe(0);
  await handle(signInLink('t2', 'eve'));
  expect([shell.questions, shell.tokens.accessToken]).toEqual([1, 't1']);
  // Pages renew the access token and know no other.
  shell.tokens = { accessToken: 't1-renewed' };
  shell.answer = 0;
  await handle(signInLink('t2', 'eve'));
  expect([shell.questions, shell.tokens.accessToken]).toEqual([2, 't2']);
  expect(events).toEqual(['auth:callback-success', 'auth:callback-success', 'reload']);
});

test('a sign-in is expected for 15 minutes', async () => {
  vi.useFakeTimers({ now: Date.now() + 15 * 60 * 1000, toFake: ['Date'] });
  await open('login').handle(signInLink('t1'));
  expect([shell.questions, shell.tokens]).toEqual([1, {}]);
});

const quiet: [link: string, events: string[]][] = [
  ['orbisk://auth-callback?accessToken=t1', []],
  ['orbisk://auth-callback?error=cancelled', []],
  ['orbisk://auth-callback?error=denied', ['auth:callback-error {"error":"denied"}']],
  ['orbisk-test://open', []],
  ['orbisk://open', ['front', 'deep-link:received {"action":"open","params":{},"rawUrl":"orbisk://open"}']],
];
for (const [link, expected] of quiet) {
  test(`${link} stores nothing`, async () => {
    const { events, handle } = open('login');
    await handle(link);
    expect(events).toEqual(expected);
    expect(shell.tokens).toEqual({});
  });
}
