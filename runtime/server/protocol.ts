import type { Part } from '../part.ts';
import type { AnswerPage } from './loopback-server.ts';
import { answerFile } from './answer-file.ts';

/** The schemes that the application serves itself. Only app: reaches the pages. */
export class Protocol implements Part<Electron.Protocol> {
  readonly #handlers = new Map<string, AnswerPage>([['file', ({ url }) => answerFile(url)]]);

  registerSchemesAsPrivileged() {} // http://app.localhost is a secure origin already
  handle(scheme: string, handler: AnswerPage) {
    if (scheme !== 'app') throw new Error(`The runtime serves app:, not ${scheme}:`);
    this.#handlers.set(scheme, handler);
  }
  unhandle(scheme: string) {
    this.#handlers.delete(scheme);
  }
  isProtocolHandled(scheme: string) {
    return this.#handlers.has(scheme);
  }

  readonly answer: AnswerPage = (request) => {
    const handler = this.#handlers.get(new URL(request.url).protocol.slice(0, -1));
    return handler?.(request) ?? new Response(null, { status: 404 });
  };
}
export const protocol = new Protocol();
