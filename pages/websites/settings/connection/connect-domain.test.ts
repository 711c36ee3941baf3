import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { DomainConnectStatus, DomainProvider } from '#contract/records/website-codes.ts';
import { toast } from '#pages/core/toast.ts';
import type { Service } from '#service/start-service.ts';
import { openSessionPage } from '#testing/session-page.ts';
import { disconnectDomain } from '../change-website.ts';
import { connectDomain } from './connect-domain.ts';

const { OrbiskSpace, Entri } = DomainProvider;

let service: Service;
const success = vi.spyOn(toast, 'success');
const error = vi.spyOn(toast, 'error');

beforeEach(async () => {
  ({ service } = await openSessionPage());
  service.pace.stepDelay = 0;
  for (const told of [success, error]) told.mockReset().mockImplementation(() => {});
});
afterEach(() => service.close());

function publish() {
  const { chat_id: chatId } = service.addChat({});
  const websiteId = service.cloud.sites.add(chatId, {}).website_id;
  const domains = () => service.cloud.sites.find(chatId, websiteId)?.connect_domains?.slice(1);
  return { place: { chatId, websiteId }, domains };
}

test('a domain is connected only once it is bound', async () => {
  const { place, domains } = publish();
  service.plan({ path: 'bind_chat_custom_website', trouble: { status_code: 1, status_msg: 'Not now' } });
  expect(await connectDomain(place, 'tide.space.localhost', OrbiskSpace)).toBeUndefined();
  expect(error).toHaveBeenCalledWith('Not now');
  expect(success).not.toHaveBeenCalled();

  expect(await connectDomain(place, 'tide.space.localhost', OrbiskSpace)).toEqual({ step: 'connected' });
  const entry = { domain: 'https://tide.space.localhost', type: OrbiskSpace, status: DomainConnectStatus.Connected };
  await expect.poll(domains).toEqual([entry]);
});

test('a domain is taken from the website of another chat, which keeps its others', async () => {
  const [former, next] = [publish(), publish()];
  for (const name of ['tide', 'ferry']) await connectDomain(former.place, `${name}.space.localhost`, OrbiskSpace);

  const connection = await connectDomain(next.place, 'tide.space.localhost', OrbiskSpace);
  expect(connection).toMatchObject({ step: 'taken', chatId: former.place.chatId, taken: { place: former.place } });
  if (connection?.step !== 'taken' || !connection.taken) throw new Error('The holder is unknown');
  expect(await disconnectDomain(connection.taken.place, connection.taken.entry)).toBe(true);
  expect(former.domains()).toMatchObject([{ domain: 'https://ferry.space.localhost' }]);
  expect(await connectDomain(next.place, 'tide.space.localhost', OrbiskSpace)).toEqual({ step: 'connected' });
});

test("what a domain's registrar needs is said with the host that it asks for", async () => {
  const connection = await connectDomain(publish().place, 'www.example.co.uk', Entri);
  expect(connection).toMatchObject({
    step: 'registrar',
    request: { prefilledDomain: 'www.example.co.uk', dnsRecords: [{ type: 'CNAME', host: 'www' }] },
  });
});
