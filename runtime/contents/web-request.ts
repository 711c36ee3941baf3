import type { Params, Session as Page } from '../browser/devtools.ts';
import type { Part } from '../part.ts';
import { APP_ORIGIN, toAppUrl, toBrowserUrl } from '../server/addresses.ts';
import type { PausedRequests } from './paused-requests.ts';

type Answer = Electron.CallbackResponse & Electron.BeforeSendResponse & Electron.HeadersReceivedResponse;
type Listener = (details: never, callback: (answer: Answer) => void) => void;
type Hook = { readonly patterns: readonly string[]; readonly listener: Listener };
type HookName = 'onBeforeRequest' | 'onBeforeSendHeaders' | 'onHeadersReceived';
type FilterOrListener = Electron.WebRequestFilter | Listener | null;
/** The page that asks. */
export type Requester = {
  readonly id: number;
  readonly mainFrame: Electron.WebFrameMain;
  readonly findFrame: (id: string) => Electron.WebFrameMain | null;
};

const RESOURCE_TYPES: Record<string, string> = {
  Stylesheet: 'stylesheet',
  Image: 'image',
  Media: 'media',
  Font: 'font',
  Script: 'script',
  XHR: 'xhr',
  Fetch: 'xhr',
  Preflight: 'xhr',
  Ping: 'ping',
  WebSocket: 'webSocket',
};

/** The application's word in the requests of one session's pages. Each hook has one listener, as in Electron. */
export class WebRequest implements Part<Electron.WebRequest> {
  readonly #hooks = new Map<HookName, Hook>();
  readonly #pages = new Map<PausedRequests, Requester>();

  onBeforeRequest(filter: FilterOrListener, listener?: Listener | null) {
    this.#set('onBeforeRequest', filter, listener);
  }
  onBeforeSendHeaders(filter: FilterOrListener, listener?: Listener | null) {
    this.#set('onBeforeSendHeaders', filter, listener);
  }
  onHeadersReceived(filter: FilterOrListener, listener?: Listener | null) {
    this.#set('onHeadersReceived', filter, listener);
  }

  #set(name: HookName, filter: FilterOrListener, second?: Listener | null) {
    const listener = typeof filter === 'function' ? filter : second;
    const patterns = typeof filter === 'function' ? ['<all_urls>'] : (filter?.urls ?? []);
    if (listener) this.#hooks.set(name, { patterns, listener });
    else this.#hooks.delete(name);
    for (const [requests, requester] of this.#pages) this.#watch(requests, requester);
  }

  add(requests: PausedRequests, requester: Requester) {
    this.#pages.set(requests, requester);
    this.#watch(requests, requester);
  }
  remove(requests: PausedRequests) {
    this.#pages.delete(requests);
  }

  #watch(requests: PausedRequests, requester: Requester) {
    const patterns = [...this.#hooks].flatMap(([name, hook]) =>
      hook.patterns.map((pattern) => ({
        urlPattern: pattern === '<all_urls>' ? '*' : toBrowserUrl(pattern),
        requestStage: name === 'onHeadersReceived' ? 'Response' : 'Request',
      })),
    );
    requests.set('web-request', patterns, (request, page) => this.#handle(request, page, requester));
  }

  async #handle(paused: Params, page: Page, requester: Requester) {
    const { requestId, request } = paused;
    const details = describe(paused, page, requester);
    if (paused['responseStatusCode'] !== undefined) {
      const answer = await this.#ask('onHeadersReceived', details);
      if (!answer) return false;
      if (answer.cancel) return fail(page, requestId);
      const { statusLine = '', responseHeaders = details.responseHeaders } = answer;
      const responseCode = Number(statusLine.split(' ')[1]) || paused['responseStatusCode'];
      const headers = toList(responseHeaders ?? {});
      await page.send('Fetch.continueResponse', { requestId, responseCode, responseHeaders: headers });
      return true;
    }
    if (paused['responseErrorReason'] !== undefined) return false;

    const before = await this.#ask('onBeforeRequest', details);
    if (before?.cancel) return fail(page, requestId);
    if (before?.redirectURL) {
      const responseHeaders = [{ name: 'location', value: toBrowserUrl(before.redirectURL) }];
      await page.send('Fetch.fulfillRequest', { requestId, responseCode: 307, responseHeaders });
      return true;
    }
    const sending = await this.#ask('onBeforeSendHeaders', { ...details, requestHeaders: request.headers });
    if (!sending) return false;
    if (sending.cancel) return fail(page, requestId);
    const headers = toList(sending.requestHeaders ?? request.headers);
    await page.send('Fetch.continueRequest', { requestId, headers });
    return true;
  }

  async #ask(name: HookName, details: { readonly url: string; readonly [field: string]: unknown }) {
    const hook = this.#hooks.get(name);
    if (!hook?.patterns.some((pattern) => matches(details.url, pattern))) return undefined;
    return new Promise<Answer>((resolve) => hook.listener(details as never, (answer) => resolve(answer ?? {})));
  }
}

function describe(paused: Params, page: Page, requester: Requester) {
  const { request, resourceType, frameId, responseStatusCode: statusCode, responseStatusText, requestId } = paused;
  const isMainFrame = frameId === page.targetId;
  const documentType = isMainFrame ? 'mainFrame' : 'subFrame';
  const responseHeaders: Record<string, string[]> = {};
  for (const { name, value } of paused['responseHeaders'] ?? []) (responseHeaders[name] ??= []).push(value);
  return {
    id: Number(requestId.replace(/\D/g, '')),
    url: toAppUrl(request.url),
    method: request.method,
    referrer: toAppUrl(request.headers['Referer'] ?? ''),
    timestamp: Date.now(),
    resourceType: resourceType === 'Document' ? documentType : (RESOURCE_TYPES[resourceType] ?? 'other'),
    webContentsId: requester.id,
    frame: isMainFrame ? requester.mainFrame : requester.findFrame(frameId),
    statusCode,
    statusLine: `HTTP/1.1 ${statusCode} ${responseStatusText ?? ''}`,
    responseHeaders,
  };
}

/** The browser knows the application's pages by another origin. */
function toList(headers: Record<string, string | string[]>) {
  return Object.entries(headers).flatMap(([name, values]) =>
    [values].flat().map((value) => ({ name, value: value === 'app://.' ? APP_ORIGIN : value })),
  );
}

async function fail(page: Page, requestId: string) {
  await page.send('Fetch.failRequest', { requestId, errorReason: 'BlockedByClient' });
  return true;
}

/** Patterns as in browser extensions: scheme://host/path with stars, where a star for the host has no slash. */
function matches(url: string, pattern: string) {
  if (pattern === '<all_urls>') return true;
  const [, scheme = '*', host = '*', path = '/*'] = pattern.match(/^([^:]+):\/\/([^/]*)(\/.*)?$/) ?? [];
  const part = (text: string, star: string) => text.replace(/[.+?^${}()|[\]\\]/g, '\\$&').replaceAll('*', star);
  const hosts = host.startsWith('*.') ? `(?:[^/]+\\.)?${part(host.slice(2), '[^/]*')}` : part(host, '[^/]*');
  return new RegExp(`^${part(scheme, '[^:]+')}://${hosts}${part(path, '.*')}$`, 's').test(url);
}
