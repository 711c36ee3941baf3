import { expect, test, vi } from 'vitest';
import { allowServiceAnswers } from './cors.ts';

type Listener = (details: object, answer: unknown) => void;
const onHeadersReceived = vi.hoisted(() => vi.fn<(filter: object, listener: Listener) => void>());
vi.mock('electron', () => ({ session: { defaultSession: { webRequest: { onHeadersReceived } } } }));
vi.mock('#main/config/env.ts', () => ({ isDev: false, isTest: false }));

const app = { url: 'app://./ppt/edit', origin: 'app://.', parent: null };
const stage = { url: 'app://./ppt/interact', origin: 'app://.', parent: app };

test.each([
  ['a page of ours', app, true],
  ['a slide that is edited', { url: 'about:srcdoc', origin: 'app://.', parent: stage }, true],
  ['a slide without a document type', { url: '', origin: 'app://.', parent: stage }, true],
  ['what a message shows in a sandbox', { url: 'about:srcdoc', origin: 'null', parent: app }, false],
  [
    'a site in a preview',
    { url: 'https://tides.space.localhost/', origin: 'https://tides.space.localhost', parent: app },
    false,
  ],
])('who may read what the service and its sites answer: %s', (_name, frame, mayRead) => {
  allowServiceAnswers();
  const [filter, listen] = onHeadersReceived.mock.lastCall ?? [];
  expect(filter).toMatchObject({ urls: expect.arrayContaining(['*://*.space.localhost/*']) });
  const answer = vi.fn();
  listen?.({ frame, method: 'GET' }, answer);
  const allowed = expect.objectContaining({ 'Access-Control-Allow-Origin': ['app://.'] });
  expect(answer).toHaveBeenCalledExactlyOnceWith(mayRead ? { responseHeaders: allowed } : {});
});
