import type { CloudBrowser } from '../agent/cloud-browser.ts';
import type { Cloud } from '../server/cloud.ts';
import { get, type Operation, type Operations } from '../server/operation.ts';
import type { ReceivedRequest } from '../server/request.ts';
import { page } from './page.ts';

const VIEWER = '/vnc/';
const REFUSED = page('No browser', '<h1>This browser can’t be shown</h1>', { status: 403 });

/** Where the viewer has a page of the browser. */
const viewed = ({ key }: CloudBrowser, path: string) => `${VIEWER}${key}${path}`;

/** Goes where the agent goes. */
const follow = ({ key }: CloudBrowser) => `<script>
  new EventSource('${VIEWER}moves?key=${key}').onmessage = ({ data }) => {
    if (data !== location.pathname + location.search) location.replace(data);
  };
</script>`;

/** Shows the browser of an agent in the cloud. Whoever looks at it can use it: they get its real pages. */
export function browserViewer({ accounts, chats, browsers }: Cloud): readonly Operations[] {
  const show = async ({ path, url, method, headers, body }: ReceivedRequest) => {
    const [key = ''] = path.slice(VIEWER.length).split('/');
    const browser = browsers.withKey(key);
    if (!browser) return REFUSED.clone();
    const { referer = '', 'content-type': type = '' } = headers;
    const sent = method === 'POST' ? { method, body: new Uint8Array(body) } : {};
    const answer = await browser.load(url.slice(VIEWER.length + key.length), {
      ...sent,
      headers: { referer, 'content-type': type },
    });
    const next = answer.headers.get('location');
    if (next) return new Response(null, { status: answer.status, headers: { location: viewed(browser, next) } });
    const contentType = answer.headers.get('content-type') ?? '';
    if (!contentType.startsWith('text/html'))
      return new Response(answer.body, { headers: { 'content-type': contentType } });
    const text = (await answer.text()).replaceAll(/\b(href|action|src)="(\/[^/"][^"]*)"/g, (_all, name, address) => {
      return `${String(name)}="${viewed(browser, String(address))}"`;
    });
    return new Response(text + follow(browser), { headers: { 'content-type': contentType } });
  };
  const showAny: Omit<Operation, 'method'> = { access: 'open', run: (_body, request) => show(request) };

  return [
    {
      [VIEWER]: get(({ query }) => {
        const chat = chats.find(Number(query.get('chat_id')));
        const isAllowed = accounts.isSignedIn(query.get('token') ?? '') && chat?.agent_pod_ip === query.get('host');
        if (!chat || !isAllowed) return REFUSED.clone();
        const browser = browsers.of(chat.chat_id);
        return new Response(null, { status: 302, headers: { location: viewed(browser, browser.path) } });
      }, 'open'),
      [`${VIEWER}moves`]: get(({ query }) => {
        const browser = browsers.withKey(query.get('key'));
        if (!browser) return REFUSED.clone();
        const toEvent = new TransformStream<string, string>({
          transform: (path, events) => events.enqueue(`data: ${viewed(browser, path)}\n\n`),
        });
        const events = browser.watch().pipeThrough(toEvent).pipeThrough(new TextEncoderStream());
        return new Response(events, { headers: { 'content-type': 'text/event-stream' } });
      }, 'open'),
      [`${VIEWER}*`]: { method: 'GET', ...showAny },
    },
    { [`${VIEWER}*`]: { method: 'POST', ...showAny } },
  ];
}
