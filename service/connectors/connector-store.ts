import type { DatabaseSync } from 'node:sqlite';
import {
  type McpAddedServer,
  McpConnectionStatus,
  type McpMarketItem,
  McpServerSource,
  type McpTeamServer,
} from '#contract/records/connector.ts';
import { WorkspaceErrorCode, WorkspaceRole } from '#contract/records/workspace-codes.ts';
import type { Pace } from '../agent/pace.ts';
import { Refusal } from '../server/operation.ts';
import { RecordStore } from '../store/record-store.ts';
import type { WorkspaceStore } from '../store/workspace-store.ts';
import { MARKET } from './market.ts';
import type { StoredSignIn } from './server-sign-in.ts';

export interface StoredConnector extends Omit<McpAddedServer, 'server_id' | 'status'> {
  readonly workspaceId: number;
  readonly status: McpConnectionStatus;
  /** When the check of its credentials began. */
  readonly checkedAt?: number;
  readonly signIn?: StoredSignIn;
}

type SharedConnector = Omit<McpTeamServer, 'mcp_workspace_id'> & { readonly workspaceId: number };

/** What the client sends to add a connector, or to change one. */
export interface ConnectorForm {
  readonly server_name: string;
  readonly server_id?: number;
  readonly base_url?: string;
  readonly mcp_server_type?: McpServerSource;
  readonly mcp_artifact_id?: number;
  readonly exhibit_name?: string;
  readonly description?: string;
  readonly user_env_configs?: Record<string, string>;
  readonly user_arg_configs?: Record<string, string>;
}

/** A colleague shares a connector in the team of which the account is a plain member. */
const TEAM_OF_OTHERS = 410_000_000_003;

/** What the market offers, what the user has added, and what a team shares; each in the current workspace. */
export class ConnectorStore {
  readonly #added: RecordStore<StoredConnector>;
  readonly #shared: RecordStore<SharedConnector>;
  readonly #unoffered: RecordStore<{ readonly market_item_id: number }>;
  readonly #workspaces: WorkspaceStore;
  readonly #pace: Pace;
  readonly #origin: () => string;

  constructor(database: DatabaseSync, workspaces: WorkspaceStore, pace: Pace, origin: () => string) {
    this.#added = new RecordStore(database, 'connector');
    this.#shared = new RecordStore(database, 'team_connector');
    this.#unoffered = new RecordStore(database, 'unoffered_connector');
    this.#workspaces = workspaces;
    this.#pace = pace;
    this.#origin = origin;
  }

  market(): McpMarketItem[] {
    const gone = this.#unoffered.all().map(({ market_item_id: id }) => id);
    return MARKET.filter(({ market_item_id: id }) => !gone.includes(id)).map(({ news: _news, ...item }) => item);
  }

  added(): McpAddedServer[] {
    return this.#ofWorkspace(this.#added).map((connector) => {
      const { id, workspaceId: _workspace, checkedAt: _time, signIn: _secret, ...told } = connector;
      return {
        ...told,
        server_id: id,
        status: this.#statusOf(connector),
        base_info: { ...told.base_info, server_id: id },
      };
    });
  }

  shared(): McpTeamServer[] {
    const shared = this.#ofWorkspace(this.#shared).map(({ id, base_info }) => ({ mcp_workspace_id: id, base_info }));
    if (this.#workspaces.currentId !== TEAM_OF_OTHERS) return shared;
    const tides = customConnector('Tide Tables', `${this.#origin()}/mcp/tides`);
    return [...shared, { mcp_workspace_id: 1, base_info: { ...tides, description: 'High and low water of the day' } }];
  }

  find(id: number) {
    const found = this.#ofWorkspace(this.#added).find((connector) => connector.id === id);
    if (!found) throw new Refusal('There is no such connector');
    return found;
  }

  change(id: number, change: Partial<StoredConnector>): void {
    const { id: _id, ...connector } = this.find(id);
    this.#added.save(id, { ...connector, ...change });
  }

  /** Adds a connector, or changes the credentials of one that is there; then they are checked. */
  save(form: ConnectorForm): number {
    const { server_name, server_id, user_env_configs: user_envs, user_arg_configs: user_args } = form;
    if (form.mcp_server_type === McpServerSource.UserCustomized) return this.#saveAddress(form);
    const id = server_id ?? this.#findNamed(server_name)?.id ?? this.#addOffered(form);
    this.change(id, { user_envs, user_args });
    this.check(id);
    return id;
  }

  check(id: number): void {
    this.change(id, { status: McpConnectionStatus.CONNECTED, checkedAt: Date.now() });
  }

  remove(id: number): void {
    if (this.find(id).base_info.type === McpServerSource.UserCustomized) this.#mustManage();
    this.#added.remove(id);
  }

  removeOffer(id: number): void {
    if (MARKET.find((item) => item.market_item_id === id)?.type !== McpServerSource.AgentArtifact) {
      throw new Refusal('Only connectors that the agent made can be deleted');
    }
    this.#unoffered.add({ market_item_id: id });
  }

  removeShared(id: number): void {
    this.#mustManage();
    this.#shared.remove(id);
  }

  /** One of the market, or one that the agent has just made. */
  #addOffered({ server_name, exhibit_name, description, mcp_artifact_id, mcp_server_type }: ConnectorForm): number {
    const offer = this.market().find((item) => item.server_name === server_name);
    if (!offer && !mcp_artifact_id) throw new Refusal('The market has no such connector');
    const { market_item_id, type = mcp_server_type } = offer ?? {};
    const shown = offer ?? { exhibit_name, description };
    const base_info = {
      server_name,
      exhibit_name: shown.exhibit_name,
      description: shown.description,
      type,
      mcp_artifact_id: mcp_artifact_id ?? offer?.mcp_artifact_id,
    };
    const workspaceId = this.#workspaces.currentId;
    return this.#added.add({ workspaceId, base_info, market_item_id, status: McpConnectionStatus.ADDED }).id;
  }

  /** A server that could not be reached may be given another address. */
  #saveAddress({ server_id: id, server_name, base_url = '' }: ConnectorForm): number {
    if (!/^https?:$/.test(URL.parse(base_url)?.protocol ?? '')) throw new Refusal('The address must begin with http');
    const namesake = this.#findNamed(server_name);
    if (namesake && namesake.id !== id) {
      if (namesake.base_info.base_url === base_url) return namesake.id;
      throw new Refusal(`There is already a connector named “${server_name}”`);
    }
    const before = id === undefined ? undefined : this.find(id);
    const base_info = customConnector(server_name, base_url);
    this.#share(base_info, before?.base_info.base_url);
    const connector = { workspaceId: this.#workspaces.currentId, base_info, status: McpConnectionStatus.ADDED };
    if (id === undefined) return this.#added.add(connector).id;
    this.#added.save(id, connector);
    return id;
  }

  /** What is added in a team is there for everybody in it. */
  #share(base_info: SharedConnector['base_info'], formerAddress: string | undefined): void {
    const workspaceId = this.#workspaces.currentId;
    if (!workspaceId || this.shared().some((one) => one.base_info.base_url === base_info.base_url)) return;
    this.#mustManage();
    const former = this.#ofWorkspace(this.#shared).find((one) => one.base_info.base_url === formerAddress);
    if (former) this.#shared.remove(former.id);
    this.#shared.add({ workspaceId, base_info });
  }

  #mustManage(): void {
    if (this.#workspaces.find(this.#workspaces.currentId).role === WorkspaceRole.MEMBER) {
      const reason = 'Only owners and admins can change the connectors of the team';
      throw new Refusal(reason, WorkspaceErrorCode.WORKSPACE_INVALID_ROLE);
    }
  }

  #findNamed(name: string) {
    return this.#ofWorkspace(this.#added).find(({ base_info }) => base_info.server_name === name);
  }

  #statusOf({ status, checkedAt, user_envs, user_args }: StoredConnector): McpConnectionStatus {
    if (checkedAt && Date.now() < checkedAt + 4 * this.#pace.stepDelay) return McpConnectionStatus.Verifying;
    const isRefused = Object.values({ ...user_envs, ...user_args }).some((text) => /(^|Bearer )wrong/i.test(text));
    return isRefused ? McpConnectionStatus.VALIDATION_FAILED : status;
  }

  #ofWorkspace<Fields extends { readonly workspaceId: number }>(store: RecordStore<Fields>) {
    const current = this.#workspaces.currentId;
    return store.all().filter(({ workspaceId }) => workspaceId === current);
  }
}

const customConnector = (name: string, base_url: string) => ({
  server_name: name,
  exhibit_name: name,
  type: McpServerSource.UserCustomized,
  base_url,
});
