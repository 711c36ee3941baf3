import { afterEach, beforeEach, expect, test } from 'vitest';
import { proxyBridge } from '#contract/bridge/proxy.ts';
import { storageBridge } from '#contract/bridge/storage.ts';
import { storageApi } from '#pages/core/api/storage.ts';
import { setToken } from '#pages/core/sign-in/token-storage.ts';
import { keepStore } from '#pages/core/store/app-store.ts';
import { buildStore } from '#pages/core/store/make-store.ts';
import { type Service, startService } from '#service/start-service.ts';
import { fetchInNode } from '#testing/fetch-in-node.ts';
import { idleReducers, openNodePage } from '#testing/node-page.ts';
import { ScriptedShell } from '#testing/scripted-shell.ts';
import { startPackaging, waitForPackage } from './package-files.ts';
import { isServiceFile, storedFileUrl } from './stored-file-url.ts';

let service: Service;
let chatId: number;
const store = (path: string) =>
  service.cloud.objects.put(`chat/${chatId}/${path}`, new TextEncoder().encode(path), 'text/plain');

beforeEach(async () => {
  service = await startService();
  chatId = service.addChat({}).chat_id;
  const shell = new ScriptedShell()
    .answer(proxyBridge, { proxyFetch: (_caller, options) => fetchInNode(options) })
    .answer(storageBridge, { setTokens: () => ({ success: true }) });
  openNodePage(shell.globals({ serviceOrigin: service.origin }));
  keepStore(buildStore(idleReducers));
  setToken(service.signIn().accessToken);
});
afterEach(() => service.close());

for (const path of ['plan.md', 'trips/Größe 100% #1?.md', '旅行/a&b=c+d.md']) {
  test(`a file called ${path} is found under its address`, async () => {
    store(path);
    for (const written of [path, `/workspace/${path}`]) {
      const answer = await fetch(storedFileUrl(chatId, written));
      expect(await answer.text()).toBe(path);
    }
  });
}

test('no address leads out of the workspace of its chat', () => {
  expect(storedFileUrl(chatId, 'notes/../../2/secret.md')).toBe('');
});

test('only the service itself counts as a place for the token', () => {
  expect(isServiceFile(storedFileUrl(chatId, 'plan.md'))).toBe(true);
  expect(isServiceFile(`https://example.com/?${service.origin}`)).toBe(false);
  expect(isServiceFile(service.origin.replace('127.0.0.1', '127.0.0.1.example.com'))).toBe(false);
  expect(isServiceFile('blob:app://./1')).toBe(false);
});

test('files are packed into one download, and what cannot be packed says why', async () => {
  store('a.md');
  const polling = { maxAttempts: Infinity, interval: 10 };
  const address = await waitForPackage(await startPackaging({ chat_id: chatId, file_paths: [''] }), polling);
  expect((await fetch(address ?? '')).status).toBe(200);
  const missing = await startPackaging({ chat_id: chatId, file_paths: ['b.md'] });
  await expect(waitForPackage(missing, polling)).rejects.toThrow('There are no such files');
});

test('a refusal is no file, though it comes in its place', async () => {
  const text = '{"base_resp":{"status_code":0}}';
  service.cloud.objects.put(`chat/${chatId}/sample.json`, new TextEncoder().encode(text), 'application/json');
  const read = () => storageApi.getStorageFile({ chat_id: chatId, file_path: 'sample.json' });
  expect(await read()).toMatchObject({ content: text, isText: true });
  service.plan({ path: 'storage/get_file', trouble: { status_code: 7, status_msg: 'Not now' } });
  expect(await read()).toMatchObject({ content: '', error: 'Not now' });
});
