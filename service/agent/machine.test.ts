import OSS from 'ali-oss';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type AgentNotifyData, AgentNotifyType } from '#contract/records/agent-event.ts';
import { ChatStatus } from '#contract/records/chat.ts';
import { ToolCallStatus } from '#contract/records/tool-call.ts';
import { INSTANT, type Service, startService } from '../start-service.ts';
import { TestClient } from '../server/test-client.ts';

let service: Service;
let page: TestClient;
let chatId: number;
let heardBefore: number;

/** Says something to the agent and gives what it then asks of this machine. */
async function ask(text: string): Promise<AgentNotifyData> {
  heardBefore = page.events.length;
  const chat = { chat_type: 2, chat_id: chatId || undefined, workspace_dir: '/home/robin/trip' };
  chatId = (await page.post('chat/send_msg', { ...chat, text })).chat_id;
  const asks = [8, 9, 10, 11, 12];
  const event = await page.heard(({ agent_notify_data: data }) => asks.includes(data?.type ?? 0), heardBefore);
  return event.agent_notify_data ?? { type: 8 };
}

/** The agent's last words once its turn is over. */
async function conclusion(): Promise<string> {
  await page.heard(({ status_info: info }) => info?.status === ChatStatus.Finished, heardBefore);
  const { messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  return messages.at(-1).msg_content;
}

const report = (callId: string | undefined, answer: object, isError = false) => {
  const result = { message: JSON.stringify(answer), is_error: isError, non_fatal_error: false };
  return page.post('chat/report_tool_result', { chat_id: String(chatId), tool_call_id: callId, tool_result: result });
};

beforeEach(async () => {
  chatId = 0;
  service = await startService({ pace: INSTANT });
  page = new TestClient(service.origin, service.signIn().accessToken);
  await page.listen();
});
afterEach(async () => {
  page.close();
  await service.close();
});

test('a command runs here, and its output is in the answer', async () => {
  const { tool_call: call } = await ask('Run `ls -la`');
  expect(JSON.parse(call?.tool_call_args as string)).toMatchObject({ command: 'ls -la' });
  const waiting = { message: '', is_error: false, non_fatal_error: false };
  const notice = {
    chat_id: String(chatId),
    tool_call_id: call?.tool_call_id,
    tool_result: waiting,
    extend_waiting: true,
  };
  await page.post('chat/report_tool_result', notice);
  await report(call?.tool_call_id, {
    success: true,
    stdout: 'ticket.pdf',
    stderr: '',
    current_directory: '/home/robin/trip',
  });
  expect(await conclusion()).toContain('```text\nticket.pdf\n```');
});

test('without a result in time the agent says so and goes on', async () => {
  service.pace.toolLimit = 400;
  const { tool_call: call } = await ask('Read notes.txt');
  expect(JSON.parse(call?.tool_call_args as string)).toEqual({ file_path: '/home/robin/trip/notes.txt' });
  expect(await conclusion()).toContain('did not answer in time');
  const { messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  expect(messages[1].tool_call.tool_call_status).toBe(ToolCallStatus.Failed);
});

test('a file of this machine reaches the storage with the shell’s keys, small or in parts', async () => {
  const { OSS_ENDPOINT, OSS_ACCESS_KEY_ID, OSS_ACCESS_KEY_SECRET, OSS_BUCKET, OSS_REGION } = service.environment;
  const keys = { accessKeyId: OSS_ACCESS_KEY_ID ?? '', accessKeySecret: OSS_ACCESS_KEY_SECRET ?? '' };
  const storage = new OSS({ ...keys, endpoint: OSS_ENDPOINT, bucket: OSS_BUCKET, region: OSS_REGION, internal: true });
  const large = Buffer.alloc(300_000, 'tide ');
  await storage.multipartUpload('desktop_upload/8/large ü+1.bin', large, { partSize: 102_400 });
  expect((await storage.get('desktop_upload/8/large ü+1.bin')).content).toEqual(large);
  await expect(
    new OSS({ ...keys, accessKeySecret: 'x', endpoint: OSS_ENDPOINT, bucket: OSS_BUCKET }).put('a', large),
  ).rejects.toThrow('SignatureDoesNotMatch');

  const { type, event } = await ask('Take tickets.pdf');
  expect([type, event?.files]).toEqual([AgentNotifyType.FileUpload, [{ file_path: '/home/robin/trip/tickets.pdf' }]]);
  await storage.put('desktop_upload/8/1.pdf', Buffer.from('%PDF'));
  const files = [{ file_path: '/home/robin/trip/tickets.pdf', cdn_url: 'desktop_upload/8/1.pdf', success: 1 }];
  await page.post('chat/desktop/report_file_upload', { chat_id: chatId, event_id: event?.event_id, files });
  await conclusion();
  const { messages } = await page.post('chat/get_chat_detail', { chat_id: chatId });
  const { file } = messages.at(-1).attachments[0];
  expect(await (await fetch(file.file_url)).text()).toBe('%PDF');
  const listed = await page.post('storage/list_files', { chat_id: chatId, path: '' });
  expect(listed.files).toEqual([{ path: 'tickets.pdf', type: 0, size: 4 }]);
});
