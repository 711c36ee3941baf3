import { type McpAddedServer, McpConnectionStatus } from '#contract/records/connector.ts';
import { Refusal } from '../server/operation.ts';
import type { ConnectorStore } from './connector-store.ts';
import type { ToolAnswer } from './mcp-client.ts';
import { ServerSignIn, type StoredSignIn } from './server-sign-in.ts';

// The library of the protocol takes a moment to load: only connecting waits for it.
const loadClient = () => import('./mcp-client.ts');

/** Speaks to the MCP servers behind the connectors. */
export class Connections {
  readonly #connectors: ConnectorStore;
  readonly #origin: () => string;

  constructor(connectors: ConnectorStore, origin: () => string) {
    this.#connectors = connectors;
    this.#origin = origin;
  }

  /** Answers where the user has to sign in; nothing when the server lets us in as it is. */
  async connect(id: number, callbackUrl: string): Promise<string | undefined> {
    const { signIn } = this.#connectors.find(id);
    // A server knows its client together with the address to which it sends the user back.
    const stored = signIn?.callbackUrl === callbackUrl ? signIn : { callbackUrl };
    const { isLetIn } = await loadClient();
    const signInAddress = await this.#reach(id, stored, 'cannot be reached', async (address, session) =>
      (await isLetIn(address, session)) ? undefined : session.address,
    );
    if (!signInAddress) this.#connectors.change(id, { status: McpConnectionStatus.CONNECTED });
    return signInAddress;
  }

  /** Takes what the user came back with. It counts once, and only for the sign-in that was begun last. */
  async finishSignIn(id: number, code: string, state: string | undefined): Promise<void> {
    const { signIn } = this.#connectors.find(id);
    if (!signIn?.state || signIn.state !== state) throw new Refusal('This answer belongs to another sign-in');
    const { state: _used, ...stored } = signIn;
    const { takeCode } = await loadClient();
    await this.#reach(id, stored, 'refused the sign-in', (address, session) => takeCode(address, session, code));
    this.#connectors.change(id, { status: McpConnectionStatus.CONNECTED });
  }

  /** Has a connector tell something. */
  async ask({ server_id: id, status }: McpAddedServer): Promise<ToolAnswer> {
    if (status === McpConnectionStatus.VALIDATION_FAILED) throw new Refusal('Its credentials are wrong');
    const { askServer } = await loadClient();
    const { signIn } = this.#connectors.find(id);
    const answer = await this.#reach(id, signIn ?? { callbackUrl: this.#origin() }, 'cannot be reached', askServer);
    // It may have been out of reach before.
    this.#connectors.change(id, { status: McpConnectionStatus.CONNECTED });
    return answer;
  }

  async #reach<Result>(
    id: number,
    stored: StoredSignIn,
    failure: string,
    work: (address: string, session: ServerSignIn) => Promise<Result>,
  ): Promise<Result> {
    const { base_url: address, server_name: name } = this.#connectors.find(id).base_info;
    const session = new ServerSignIn(stored, (signIn) => this.#connectors.change(id, { signIn }));
    try {
      return await work(address ?? `${this.#origin()}/mcp/${name}`, session);
    } catch (error) {
      this.#connectors.change(id, { status: McpConnectionStatus.DISCONNECTED });
      console.error(`[service] ${name}: ${String(error).replace(/\s+/g, ' ').slice(0, 300)}`);
      throw new Refusal(session.address ? `${name} wants you to sign in again` : `${name} ${failure}`);
    }
  }
}
