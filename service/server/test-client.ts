import { createHash } from 'node:crypto';
import protobuf from 'protobufjs';
import WebSocket from 'ws';
import type { AgentEvent } from '#contract/records/agent-event.ts';
import type { ApiEnvelope } from '#contract/records/envelope.ts';
import { PACKET_SCHEMA, PING_COMMAND, PUSH_PATH } from '#contract/records/packet.ts';
import { ACCOUNT } from '../store/account-store.ts';

const md5 = (text: string) => createHash('md5').update(text).digest('hex');
const Packet = protobuf.parse(PACKET_SCHEMA, { keepCase: true }).root.lookupType('Packet');

export interface SentRequest {
  readonly method: string;
  readonly url: string;
  readonly headers: Record<string, string>;
  readonly body: string | undefined;
}

/** A signed request as a page sends it. `time` is in seconds. */
export function signRequest(
  method: string,
  path: string,
  body: unknown,
  token?: string,
  time = 1_790_000_000,
): SentRequest {
  const parameters = new URLSearchParams({
    device_platform: 'web',
    biz_id: '3',
    app_id: '3001',
    version_code: '22201',
    unix: `${time}000`,
    timezone_offset: '-3600',
    is_desktop: '1',
    desktop_version: '3.0.6',
    lang: 'en',
    uuid: 'null',
    device_id: '12345678',
    os_name: 'Mac',
    browser_name: 'chrome (test)',
    user_id: token ? ACCOUNT.realUserID : '0',
    op_ticket: 'undefined',
    screen_width: '1440',
    screen_height: '900',
    token: token ?? 'null',
  });
  const url = `${path}${path.includes('?') ? '&' : '?'}${parameters.toString()}`;
  const text = body === undefined ? undefined : JSON.stringify(body);
  return {
    method,
    url,
    headers: {
      'content-type': 'application/json',
      ...(token && { token }),
      'x-timestamp': String(time),
      'x-signature': md5(`${time}development-service1${text ?? ''}`),
      yy: md5(`${encodeURIComponent(url)}_${method === 'POST' ? (text ?? '{}') : '{}'}${md5(`${time}000`)}orb1`),
    },
    body: text,
  };
}

/** A page's client, as far as tests need one. */
export class TestClient {
  readonly events: AgentEvent[] = [];
  readonly #origin: string;
  readonly #token: string;
  #socket: WebSocket | undefined;
  #heard = () => {};

  constructor(origin: string, token: string) {
    this.#origin = origin;
    this.#token = token;
  }

  send({ url, ...request }: SentRequest): Promise<Response> {
    return fetch(this.#origin + url, request);
  }

  /** The answer of one operation; its fields are the test's to know. A refusal is thrown. */
  // oxlint-disable-next-line typescript/no-explicit-any
  async post(operation: string, body?: unknown): Promise<any> {
    const request = signRequest('POST', `/trelvo/api/v1/${operation}`, body, this.#token);
    const answer = (await (await this.send(request)).json()) as ApiEnvelope;
    if (answer.base_resp?.status_code !== 0) throw new Error(`${operation}: ${answer.base_resp?.status_msg}`);
    return answer;
  }

  async listen(): Promise<void> {
    const query = `app_id=3001&biz_id=3&token=${this.#token}&user_id=${ACCOUNT.realUserID}&device_id=12345678`;
    const socket = new WebSocket(`${this.#origin.replace('http', 'ws')}${PUSH_PATH}?${query}`);
    this.#socket = socket;
    socket.on('message', (frame) => {
      const { cmd, payload } = Packet.decode(frame as Buffer) as unknown as { cmd: number; payload: Uint8Array };
      if (cmd === PING_COMMAND || payload.length === 0) return;
      this.events.push(JSON.parse(Buffer.from(payload).toString()) as AgentEvent);
      this.#heard();
    });
    await new Promise((opened, failed) => socket.once('open', opened).once('error', failed));
  }

  /** The first event from `from` on that passes, which may have arrived already. */
  async heard(passes: (event: AgentEvent) => boolean, from = 0): Promise<AgentEvent> {
    for (;;) {
      const event = this.events.slice(from).find(passes);
      if (event) return event;
      await new Promise<void>((heard) => {
        this.#heard = heard;
      });
    }
  }

  close(): void {
    this.#socket?.terminate();
  }
}
