import { expect, onTestFinished, test } from 'vitest';
import { startService } from '../start-service.ts';

test('the viewer lets in who is signed in, goes where the agent goes, and leaves the agent signed in where they sign in', async () => {
  const service = await startService();
  onTestFinished(() => service.close());
  const { chat_id: chatId } = service.addChat({ agent_pod_ip: 'fd00::7' });
  const browser = service.cloud.browsers.open(chatId);
  const view = (host: string, token: string) =>
    fetch(`${service.origin}/vnc/?${String(new URLSearchParams({ host, token, chat_id: String(chatId) }))}`);
  const { accessToken } = service.signIn();
  expect([(await view('fd00::7', 'guessed')).status, (await view('fd00::8', accessToken)).status]).toEqual([403, 403]);

  const { url } = await view('fd00::7', accessToken);
  const at = (path: string) => url.replace(/(\/vnc\/[^/]+).*/, `$1${path}`);
  const moves = await fetch(`${service.origin}/vnc/moves?key=${browser.key}`);
  const reader = moves.body!.pipeThrough(new TextDecoderStream()).getReader();
  await reader.read();
  await browser.open('/shop/basket', { article: 'lantern' });
  expect((await reader.read()).value).toBe(`data: ${new URL(at('/shop/basket')).pathname}\n\n`);

  const body = new URLSearchParams({ name: 'Robin', password: 'high-water-7' });
  await fetch(at('/shop/sign-in'), { method: 'POST', body });
  await browser.open('/shop/checkout');
  expect([browser.path, browser.title]).toEqual(['/shop/checkout', 'Checkout - Harbour Shop']);
});
