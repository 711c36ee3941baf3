import type { BuildSettings } from '#contract/build-settings.ts';
import { AGENT_API, type Operation, type Operations, Refusal } from './operation.ts';
import { readFields, type ReceivedRequest } from './request.ts';
import { findSignatureFault } from './signature.ts';
import type { AccountStore } from '../store/account-store.ts';
import { CONTROL_PATH } from './caller.ts';
import { userServiceEnvelope } from './troubles.ts';

const isAgentApi = (path: string) => path.startsWith(AGENT_API);

function envelope(path: string, code: number, message: string, payload: unknown, status = 200): Response {
  if (path.startsWith(CONTROL_PATH)) {
    return code ? Response.json({ error: message }, { status: 400 }) : Response.json(payload ?? {});
  }
  const body = isAgentApi(path)
    ? { base_resp: { status_code: code, status_msg: message }, ...(payload as object | undefined) }
    : userServiceEnvelope(code, message, payload ?? null);
  return Response.json(body, { status });
}

/** Finds the operation of a request, checks that it may run, and puts its answer into the envelope of its API. */
export class Dispatcher {
  readonly #operations: ReadonlyMap<string, Operation>;
  readonly #settings: BuildSettings;
  readonly #accounts: AccountStore;

  constructor(groups: readonly Operations[], settings: BuildSettings, accounts: AccountStore) {
    this.#operations = new Map(
      groups.flatMap((group) =>
        Object.entries(group).map(([path, operation]) => [
          `${operation.method} ${path.startsWith('/') ? path : AGENT_API + path}`,
          operation,
        ]),
      ),
    );
    this.#settings = settings;
    this.#accounts = accounts;
  }

  async answer(request: ReceivedRequest): Promise<Response> {
    const { path } = request;
    const method = request.method === 'HEAD' ? 'GET' : request.method;
    const operation = this.#find(method, path);
    if (!operation) {
      const name = isAgentApi(path) ? path.slice(AGENT_API.length) : path;
      return envelope(path, 404, `The development service cannot do "${name}" yet (${method})`, undefined);
    }
    const fault = this.#findFault(operation, request);
    if (fault) return this.#refuse(request, fault.status, fault.reason);

    try {
      const payload = await operation.run(readFields(request), request);
      return payload instanceof Response ? payload : envelope(path, 0, '', payload);
    } catch (error) {
      if (error instanceof Refusal) return envelope(path, error.code, error.message, undefined);
      if (error instanceof SyntaxError) return this.#refuse(request, 400, 'The body is not JSON');
      console.error(`[service] ${path}:`, error);
      return envelope(path, 500, String(error), undefined, 500);
    }
  }

  /** The operation of this very path, or the one that has all paths below a folder. */
  #find(method: string, path: string): Operation | undefined {
    const exact = this.#operations.get(`${method} ${path}`);
    for (let folder = path; !exact && folder;) {
      folder = folder.slice(0, folder.lastIndexOf('/'));
      const below = this.#operations.get(`${method} ${folder}/*`);
      if (below) return below;
    }
    return exact;
  }

  #findFault({ access }: Operation, request: ReceivedRequest): { status: number; reason: string } | undefined {
    if (access === 'open') return undefined;
    const wrong = findSignatureFault(request, this.#settings);
    if (wrong) return { status: 403, reason: `Wrong signature: ${wrong}` };
    if (access === 'signed') return undefined;
    const token = request.headers.token ?? 'null';
    if (request.query.get('token') !== token) {
      return { status: 403, reason: 'Wrong signature: the header "token" and the parameter "token" differ' };
    }
    if (!this.#accounts.isSignedIn(token)) return { status: 401, reason: 'There is no such session' };
    return undefined;
  }

  #refuse(request: ReceivedRequest, status: number, reason: string): Response {
    // The reason is for developers of the client; the page only shows the status.
    if (status !== 401) console.error(`[service] refused ${request.method} ${request.path}: ${reason}`);
    return envelope(request.path, status, reason, undefined, status);
  }
}
