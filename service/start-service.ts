import { tmpdir } from 'node:os';
import { type BuildSettings, readBuildSettings } from '#contract/build-settings.ts';
import type { AgentEvent } from '#contract/records/agent-event.ts';
import { ChatType, StorageType } from '#contract/records/chat.ts';
import type { AuthTokens } from '#contract/records/settings.ts';
import { Agent } from './agent/agent.ts';
import { AwaitedReports } from './agent/awaited-reports.ts';
import { ChatFeed } from './agent/chat-feed.ts';
import { CloudBrowsers } from './agent/cloud-browser.ts';
import { NATURAL_PACE, type Pace } from './agent/pace.ts';
import { streamText, type TextStream } from './agent/stream-text.ts';
import { Connections } from './connectors/connections.ts';
import { ConnectorStore } from './connectors/connector-store.ts';
import { Schedules } from './schedules/schedules.ts';
import { isStorageCaller } from './server/caller.ts';
import type { Cloud } from './server/cloud.ts';
import { controlOperations } from './server/control.ts';
import { Dispatcher } from './server/dispatch.ts';
import { serviceOperations } from './server/operations.ts';
import { mayListen, PushChannel } from './server/push-channel.ts';
import type { ReceivedRequest } from './server/request.ts';
import { AccessKeys } from './storage/access-keys.ts';
import { ObjectStorage } from './storage/object-storage.ts';
import { storageSettings } from './storage/settings.ts';
import { AccountStore } from './store/account-store.ts';
import { ChatStore, type NewMessage, type StoredChat } from './store/chat-store.ts';
import { openDatabase } from './store/database.ts';
import { ExpertStore } from './store/expert-store.ts';
import { DeployedSites } from './store/deployed-sites.ts';
import { ObjectStore } from './store/object-store.ts';
import { PhoneSignIns } from './store/phone-sign-ins.ts';
import { SiteDomains } from './store/site-domains.ts';
import { SupabaseAccount } from './store/supabase-account.ts';
import { WorkspaceStore } from './store/workspace-store.ts';
import { type HeldAnswer, listen, Traffic } from './server/traffic.ts';
import type { PlannedTrouble } from './server/troubles.ts';
import { UpdateFeed } from './shell/updates.ts';

export interface ServiceOptions {
  /** A free port without one. */
  readonly port?: number;
  /** Where chats are kept; in memory without one. */
  readonly dataDir?: string;
  /** Opens the application with a deep link, at the end of a sign-in. */
  readonly openLink?: (link: string) => void;
  readonly linkScheme?: string;
  readonly settings?: BuildSettings;
  /** How fast the agent writes; `INSTANT` suits most tests. */
  readonly pace?: Partial<Pace>;
}

/** The running service, with everything that a test can do to it. */
export interface Service {
  readonly origin: string;
  /** The object storage's settings, as the application must find them in its environment. */
  readonly environment: Readonly<Record<string, string>>;
  readonly cloud: Cloud;
  readonly pace: Pace;
  /** What arrived, oldest first: the last 10,000 requests, without bodies above 1 MB. */
  readonly requests: readonly ReceivedRequest[];
  /** How many pages listen. */
  readonly connections: () => number;
  readonly signIn: () => Required<AuthTokens>;
  readonly push: (event: AgentEvent) => void;
  /** Sends bytes as one frame, also broken ones; `encodePacket` makes whole ones. */
  readonly pushFrame: (frame: Uint8Array) => void;
  /** Streams a text into a chat at an exact rate. */
  readonly stream: (stream: TextStream) => { readonly msg_id: number; readonly ended: Promise<void> };
  /** A chat with these messages and a folder on this machine, as if it had been there for long. */
  readonly addChat: (chat: Partial<StoredChat>, messages?: readonly NewMessage[]) => StoredChat;
  readonly plan: (trouble: PlannedTrouble) => void;
  readonly clearTroubles: () => void;
  /** Lets every answer wait. */
  readonly slowDown: (milliseconds: number) => void;
  /** Keeps the next answer for a path with this end back until the test lets it go. */
  readonly hold: (path: string) => HeldAnswer;
  /** Drops all connections, and takes no new ones for so many milliseconds: `Infinity` lasts until the next cut. */
  readonly cut: (outage?: number) => void;
  /** Sets the clock of scheduled tasks; it goes on from there. */
  readonly setClock: (time: Date) => void;
  /** Publishes a version of the application in the update feed. */
  readonly release: (version: string) => void;
  readonly close: () => Promise<void>;
}

export const INSTANT: Partial<Pace> = { characters: 200, chunkDelay: 1, stepDelay: 3 };

export async function startService(options: ServiceOptions = {}): Promise<Service> {
  const { port = 0, dataDir, openLink = () => {}, linkScheme = 'orbisk-test' } = options;
  const settings = options.settings ?? readBuildSettings({});
  const pace: Pace = { ...NATURAL_PACE, ...options.pace };
  const database = openDatabase(dataDir);
  const accounts = new AccountStore(database);
  const workspaces = new WorkspaceStore(database);
  const chats = new ChatStore(database);
  const experts = new ExpertStore(database, chats);
  const objects = new ObjectStore(database);
  const keys = new AccessKeys();
  const reports = new AwaitedReports(pace);
  const traffic = new Traffic();
  const updates = new UpdateFeed();
  const closing = new AbortController();

  const storage = new ObjectStorage(objects, keys);
  const storageServer = traffic.createServer((request) => storage.answer(request), isStorageCaller);
  const http = traffic.createServer((request) => dispatcher.answer(request));
  const channel = new PushChannel(http, (request) => mayListen(request, accounts, traffic.isOut));

  const origins = { service: '', storage: '' };
  const origin = () => origins.service;
  const storageOrigin = () => origins.storage;
  const feed = new ChatFeed(chats, channel);
  const connectors = new ConnectorStore(database, workspaces, pace, origin);
  const connections = new Connections(connectors, origin);
  const sites = new DeployedSites(chats, objects, origin);
  const browsers = new CloudBrowsers(origin);
  const agent = new Agent(feed, pace, {
    origin,
    storageOrigin,
    experts,
    objects,
    sites,
    reports,
    connectors,
    connections,
    browsers,
  });
  const schedules = new Schedules(feed, agent);
  const switches = { hasAnnouncements: false, hasExperts: true, isBusy: false };
  const cloud: Cloud = {
    origin,
    storageOrigin,
    database,
    pace,
    closing: closing.signal,
    accounts,
    phones: new PhoneSignIns(),
    workspaces,
    connectors,
    connections,
    chats,
    experts,
    objects,
    sites,
    domains: new SiteDomains(chats, sites, pace),
    supabase: new SupabaseAccount(database, origin),
    keys,
    feed,
    agent,
    schedules,
    reports,
    browsers,
    switches,
  };

  const service: Omit<Service, 'origin' | 'environment'> = {
    cloud,
    pace,
    requests: traffic.requests,
    connections: () => channel.connections,
    signIn: () => accounts.signIn(),
    push: (event) => channel.push(event),
    pushFrame: (frame) => channel.pushFrame(frame),
    stream: (stream) => streamText(feed, stream, closing.signal),
    addChat: (fields, messages = []) => {
      const asUsual = { chat_type: ChatType.AgentLab, storage_type: StorageType.Nas, workspace_dir: tmpdir() };
      const chat = chats.create({ ...asUsual, ...fields });
      for (const message of messages) chats.addMessage(chat.chat_id, message);
      return chat;
    },
    plan: (trouble) => traffic.troubles.plan(trouble),
    clearTroubles: () => traffic.troubles.clear(),
    slowDown: (milliseconds) => {
      traffic.delay = milliseconds;
    },
    hold: (path) => traffic.hold(path),
    cut: (outage = 0) => {
      channel.cut();
      traffic.cut(outage);
    },
    setClock: (time) => schedules.setClock(time.getTime()),
    release: (version) => {
      updates.version = version;
    },
    close: async () => {
      closing.abort(new Error('closed'));
      schedules.close();
      await agent.close();
      channel.cut();
      await traffic.close();
      database.close();
    },
  };
  const operations = [
    ...serviceOperations(cloud, { linkScheme, openLink }),
    updates.operations,
    controlOperations(service),
  ];
  const dispatcher = new Dispatcher(operations, settings, accounts);

  origins.storage = await listen(storageServer, 0);
  origins.service = await listen(http, port);
  agent.closeLostRuns();
  schedules.watchClock();
  return { ...service, origin: origins.service, environment: storageSettings(origins.storage, keys) };
}
