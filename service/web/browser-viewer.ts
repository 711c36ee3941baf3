import type { CloudBrowser } from '../agent/cloud-browser.ts';
import type { Cloud } from '../server/cloud.ts';
import { get, type Operation, type Operations } from '../server/operation.ts';
import type { ReceivedRequest } from '../server/request.ts';
import { page } from './page.ts';

const VIEWER = '/vnc/';
const refuse = () => page('No browser', '<h1>There is no browser to see</h1>', { status: 403 });

/** Where the viewer has a page of the browser. */
const viewed = ({ key }: CloudBrowser, path: string) => `${VIEWER}${key}${path}`;

/** Goes where the agent goes. */
const follow = ({ key }: CloudBrowser) => `<script>
  new EventSource('${VIEWER}moves?key=${key}').onmessage = ({ data }) => {
    if (data !== location.pathname + location.search) location.replace(data);
  };
</script>`;

/** A page of the browser, whose links and forms lead back to the viewer. */
async function show(browser: CloudBrowser, { url, method, headers, body }: ReceivedRequest): Promise<Response> {
  const { referer = '', 'content-type': type = '' } = headers;
  const answer = await browser.load(url.slice(viewed(browser, '').length), {
    headers: { referer, 'content-type': type },
    ...(method === 'POST' && { method, body: new Uint8Array(body) }),
  });
  const next = answer.headers.get('location');
  if (next) return new Response(null, { status: answer.status, headers: { location: viewed(browser, next) } });
  const shown = { headers: { 'content-type': answer.headers.get('content-type') ?? '' } };
  if (!shown.headers['content-type'].startsWith('text/html')) return new Response(answer.body, shown);
  const text = await answer.text();
  const led = text.replaceAll(/\b(href|action|src)="(?=\/[^/])/g, `$1="${viewed(browser, '')}`);
  return new Response(led + follow(browser), shown);
}

/** Shows the browsers of agents in the cloud: their real pages, so that whoever takes one over can use it. */
export function browserViewer({ accounts, chats, browsers }: Cloud): readonly Operations[] {
  const any: Omit<Operation, 'method'> = {
    access: 'open',
    run: (_body, request) => {
      const browser = browsers.withKey(request.path.split('/')[2] ?? '');
      return browser ? show(browser, request) : refuse();
    },
  };
  return [
    {
      [VIEWER]: get(({ query }) => {
        const chatId = Number(query.get('chat_id'));
        const isAllowed =
          accounts.isSignedIn(query.get('token') ?? '') && chats.find(chatId)?.agent_pod_ip === query.get('host');
        const browser = isAllowed && browsers.find(chatId);
        if (!browser) return refuse();
        return new Response(null, { status: 302, headers: { location: viewed(browser, browser.path) } });
      }, 'open'),
      [`${VIEWER}moves`]: get(({ query }) => {
        const browser = browsers.withKey(query.get('key') ?? '');
        if (!browser) return refuse();
        const events = new TransformStream<string, string>({
          transform: (path, stream) => stream.enqueue(`data: ${viewed(browser, path)}\n\n`),
        });
        const body = browser.watch().pipeThrough(events).pipeThrough(new TextEncoderStream());
        return new Response(body, { headers: { 'content-type': 'text/event-stream' } });
      }, 'open'),
      [`${VIEWER}*`]: { method: 'GET', ...any },
    },
    { [`${VIEWER}*`]: { method: 'POST', ...any } },
  ];
}
