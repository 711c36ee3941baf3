import { randomUUID } from 'node:crypto';
import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { WebSocketServer, type WebSocket } from 'ws';
import type { Params, Reply } from './browser/devtools.ts';
import { engine } from './browser/engine.ts';
import { contentsEvents, WebContents } from './contents/web-contents.ts';

type Command = { id: number; method: string; params: Params; sessionId?: string };

/** Lets Playwright drive the application as if it were Electron: a browser session of its own on the runtime's pipe. */
export async function openDevToolsEndpoint(port: number) {
  const path = `/devtools/browser/${randomUUID()}`; // a secret, because any page could connect to a known address
  const server = new WebSocketServer({ host: '127.0.0.1', port, path, perMessageDeflate: false });
  server.on('connection', (client) => {
    serve(client).catch((error: unknown) => console.error('[devtools endpoint]', error));
  });
  await once(server, 'listening');
  process.stderr.write(`DevTools listening on ws://127.0.0.1:${(server.address() as AddressInfo).port}${path}\n`);
}

async function serve(client: WebSocket) {
  client.pause();
  const { devtools } = await engine.browser;
  const { sessionId: root } = await devtools.send('Target.attachToBrowserTarget');
  const contentsOf = new Map<string, WebContents | undefined>([[root, undefined]]); // the client's sessions
  const reply = (message: Reply & { sessionId?: string | undefined }) => client.send(JSON.stringify(message));

  const forwardEvent = ({ sessionId, method, params }: Command) => {
    if (sessionId === undefined || !contentsOf.has(sessionId)) return;
    if (method === 'Target.attachedToTarget')
      contentsOf.set(params['sessionId'], WebContents.fromDevToolsTargetId(params['targetInfo'].targetId));
    const event = { method, params, sessionId: sessionId === root ? undefined : sessionId };
    client.send(JSON.stringify(event, method.startsWith('Target.') ? asPage : undefined));
  };
  const announced = new Set<string>();
  const announce = ({ targetId }: WebContents) => {
    // One that is just opening would come twice, which Playwright takes for a fault.
    if (!targetId || announced.has(targetId)) return;
    announced.add(targetId);
    devtools.send('Target.attachToTarget', { targetId, flatten: true }, root).catch(() => {}); // closed
  };

  const run = async (command: Command) => {
    const { id, sessionId } = command;
    if (command.method === 'Target.setAutoAttach' && !sessionId) {
      // The browser would report views too early, before they have a type
      reply({ id, result: {} });
      WebContents.getAllWebContents().forEach(announce);
      contentsEvents.on('open', announce);
      return;
    }
    const contents = contentsOf.get(sessionId ?? root);
    const { method, params } = (await contents?.adaptCommand(command)) ?? command;
    devtools.post(method, params, sessionId ?? root, ({ result, error }) =>
      reply({ id, sessionId, ...(error ? { error } : { result: result ?? {} }) }),
    );
  };
  client.on('message', (text: Buffer) => {
    run(JSON.parse(text.toString())).catch((error: unknown) => console.error('[devtools endpoint]', error));
  });
  devtools.on('event', forwardEvent);
  client.on('close', () => {
    devtools.off('event', forwardEvent);
    contentsEvents.off('open', announce);
    devtools.send('Target.detachFromTarget', { sessionId: root }).catch(() => {}); // ended
  });
  client.resume();
}

/** Playwright knows pages, not views. */
function asPage(_key: string, value: unknown) {
  return (value as Params | null)?.['type'] === 'webview' ? { ...(value as object), type: 'page' } : value;
}
