import { expect, test } from 'vitest';
import { startService } from '../start-service.ts';
import { signRequest, TestClient } from '../server/test-client.ts';

test('the sign-in page ends in a link with tokens that work, or with the refusal', async () => {
  const links: URL[] = [];
  const service = await startService({ openLink: (link) => links.push(new URL(link)) });
  await fetch(`${service.origin}/login`, { method: 'POST' });
  await fetch(`${service.origin}/login`, { method: 'POST', body: new URLSearchParams({ error: 'access_denied' }) });

  const [signedIn, refused] = links;
  expect(signedIn?.href).toMatch(/^orbisk-test:\/\/auth-callback\?accessToken=.+&idToken=.+/);
  expect(refused?.href).toBe('orbisk-test://auth-callback?error=access_denied');
  const token = signedIn?.searchParams.get('accessToken') ?? '';
  const page = new TestClient(service.origin, token);
  const user = await page.send(signRequest('GET', '/v1/api/user/info', undefined, token));
  expect(await user.json()).toMatchObject({ statusInfo: { code: 0 }, data: { userInfo: { name: 'Robin Reed' } } });
  await service.close();
});
