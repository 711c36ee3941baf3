import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { authBridge } from '#contract/bridge/auth.ts';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import type { AuthTokens } from '#contract/records/settings.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { chatApi } from '#pages/core/api/chat.ts';
import { openLogin } from '#pages/core/sign-in/open-login.ts';
import { getToken } from '#pages/core/sign-in/token-storage.ts';
import { readUserRecord } from '#pages/core/sign-in/user-record-store.ts';
import { STORAGE_KEYS } from '#pages/core/storage-keys.ts';
import { appStore, keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { toast } from '#pages/core/toast.ts';
import { type Service, startService } from '#service/start-service.ts';
import { fetchInNode } from '#testing/fetch-in-node.ts';
import { idleReducers, openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { initUserInfo } from './init-user-info.ts';

let service: Service;
let shell: ScriptedShell;
let tokens: AuthTokens;
let pageWindow: EventTarget;

const done = { success: true } as const;
const farewells = () =>
  shell.calls.filter(({ channel }) => channel === 'auth:navigate-to-login').map(({ args }) => args[0]);
const user = () => appStore.getState().user;

beforeEach(async () => {
  service = await startService();
  tokens = service.signIn();
  shell = new ScriptedShell()
    .answer(proxyBridge, { proxyFetch: (_caller, options) => fetchInNode(options) })
    .answer(authBridge, { navigateToLogin: () => done })
    .answer(storageBridge, {
      getTokens: () => tokens,
      setTokens: (_caller, given) => {
        tokens = given;
        return done;
      },
      clearTokens: () => {
        tokens = {};
        return done;
      },
      setUser: () => done,
      clearUser: () => done,
    });
  pageWindow = openNodePage(shell.globals({ serviceOrigin: service.origin }));
  keepStore(buildStore(idleReducers));
  vi.spyOn(toast, 'error').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => service.close());

const storeRecord = () => {
  const record = { userID: '1', realUserID: '2', userName: 'Ada', op_ticket: 'ticket' };
  localStorage.setItem(STORAGE_KEYS.userRecord, JSON.stringify(record));
};

test('a page signs in with the session of the shell, and the stored record keeps its ticket', async () => {
  storeRecord();
  await initUserInfo();
  expect(user()).toMatchObject({ isLogin: true, userName: 'Robin Reed' });
  expect(readUserRecord()).toMatchObject({ userName: 'Robin Reed', op_ticket: 'ticket' });
  expect(getToken()).toBe(tokens.accessToken);
  expect(localStorage.getItem(STORAGE_KEYS.deviceId)).toBeTruthy();
});

test('without a session the window goes to sign-in, and the service is not asked for the user', async () => {
  tokens = {};
  await initUserInfo();
  expect(farewells()).toEqual(['init:no_token_in_main_process']);
  expect(service.requests.filter(({ path }) => path.startsWith('/v1/api/user'))).toEqual([]);
});

test('what is open loads while the session is renewed, also when only the renewal takes the old token', async () => {
  storeRecord();
  localStorage.setItem(STORAGE_KEYS.token, tokens.accessToken ?? '');
  const renewal = service.hold('user/renewal');
  const signingIn = initUserInfo();
  await vi.waitFor(() => expect(user()).toMatchObject({ isLogin: true, userName: 'Ada' }));
  service.plan({ path: 'list_chat', trouble: 401 });
  const list = chatApi.listChat({ page_size: 20 });
  await vi.waitFor(() => expect(service.requests.some(({ path }) => path.endsWith('list_chat'))).toBe(true));
  renewal.letGo();
  await signingIn;
  expect(isAccepted(await list)).toBe(true);
  expect(user()).toMatchObject({ isLogin: true, userName: 'Robin Reed' });
  expect(farewells()).toEqual([]);
});

test('a user who signs in after a refused session sees nothing of the user before', async () => {
  storeRecord();
  openLogin();
  await vi.waitFor(() => expect(tokens).toEqual({}));
  tokens = service.signIn();
  const names: (string | undefined)[] = [];
  appStore.subscribe(() => names.push(user().userName));
  await initUserInfo();
  expect(names).toContain('Robin Reed');
  expect(names).not.toContain('Ada');
});

test('a network that is away signs nobody out, and the user is loaded when it is back', async () => {
  storeRecord();
  service.cut(Infinity);
  await initUserInfo();
  expect(user()).toMatchObject({ isLogin: true, userName: 'Ada' });
  expect(tokens.accessToken).toBeTruthy();
  expect(farewells()).toEqual([]);

  service.cut();
  pageWindow.dispatchEvent(new Event('online'));
  await vi.waitFor(() => expect(user().userName).toBe('Robin Reed'));
});

test('a session that the service no longer accepts ends', async () => {
  storeRecord();
  service.plan({ path: 'user/renewal', trouble: 401 });
  service.plan({ path: 'user/info', trouble: 401 });
  await initUserInfo();
  expect(user().isLogin).toBe(false);
  expect(getToken()).toBe('');
  expect(tokens).toEqual({});
  expect(farewells()).toContain('init:token_invalid_or_expired');
});
