import OSS from 'ali-oss';
import JSZip from 'jszip';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { ChatStatus } from '#contract/records/chat.ts';
import { INSTANT, type Service, startService } from '../start-service.ts';
import { signRequest, TestClient } from '../server/test-client.ts';

let service: Service;
let token: string;
let page: TestClient;

beforeEach(async () => {
  service = await startService({ pace: INSTANT });
  token = service.signIn().accessToken;
  page = new TestClient(service.origin, token);
  await page.listen();
});
afterEach(async () => {
  page.close();
  await service.close();
});

test('a page stores a file with temporary keys, and it is confirmed only when it arrived whole', async () => {
  const answer = await page.send(signRequest('GET', '/v1/api/files/request_policy', undefined, token));
  const { data: policy } = (await answer.json()) as { data: Record<string, string> };
  const storage = new OSS({
    endpoint: policy.endpoint,
    accessKeyId: policy.accessKeyId ?? '',
    accessKeySecret: policy.accessKeySecret ?? '',
    stsToken: policy.securityToken,
    bucket: policy.bucketName,
  });
  await storage.put(`${policy.dir}/a.txt`, Buffer.from('tide'));

  const confirm = async (size: string) => {
    const file = { fileName: 'a.txt', dir: policy.dir, size, fileMd5: 'a'.repeat(32) };
    return (await page.send(signRequest('POST', '/v1/api/files/policy_callback', file, token))).json();
  };
  expect(await confirm('5')).toMatchObject({ statusInfo: { code: 1 } });
  const { data } = (await confirm('4')) as { data: { ossPath: string } };
  expect(await (await fetch(data.ossPath)).text()).toBe('tide');
});

test('a deliverable can be read with a session only, and packed', async () => {
  const { chat_id: chatId } = await page.post('chat/send_msg', { text: 'Make a report', chat_type: 2 });
  await page.heard(({ status_info: info }) => info?.status === ChatStatus.Finished);
  const address = `${service.origin}/trelvo/api/v1/storage/object/chat/${chatId}/weekend-plan.md`;
  expect((await fetch(address)).status).toBe(401);
  const text = await (await fetch(`${address}?token=${token}`)).text();
  expect(text).toContain('# Harbour town');

  const { task_id } = await page.post('storage/async_package_files', { chat_id: chatId, file_paths: [''] });
  const result = await page.post('storage/get_package_files_result', { task_id });
  const zip = await JSZip.loadAsync(await (await fetch(result.download_url)).arrayBuffer());
  expect(await zip.file('weekend-plan.md')?.async('string')).toBe(text);
});
