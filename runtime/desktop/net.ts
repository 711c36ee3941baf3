import { networkInterfaces } from 'node:os';
import { sessions } from '../contents/web-session.ts';
import type { Part } from '../part.ts';
import { protocol } from '../server/protocol.ts';
import { ClientRequest } from './client-request.ts';

/** Requests of the main process. They follow the proxy of the environment, as Chromium does on Linux. */
export class Net implements Part<Electron.Net> {
  async fetch(input: string | Request, init?: RequestInit) {
    const request = new Request(input, init);
    if (/^(file|app):/.test(request.url)) {
      const answer = await protocol.answer(request);
      if (answer.type === 'error') throw new TypeError(`Nothing answers ${request.url}`);
      return answer;
    }
    if (!request.headers.has('user-agent')) request.headers.set('user-agent', sessions.defaultSession.getUserAgent());
    return fetch(request);
  }
  request(options: Electron.ClientRequestConstructorOptions | string) {
    return new ClientRequest(options) as unknown as Electron.ClientRequest;
  }
  isOnline() {
    return Object.values(networkInterfaces()).some((addresses) => addresses?.some(({ internal }) => !internal));
  }
  get online() {
    return this.isOnline();
  }
}
export const net = new Net();
