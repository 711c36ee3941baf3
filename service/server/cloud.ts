import type { DatabaseSync } from 'node:sqlite';
import type { Agent } from '../agent/agent.ts';
import type { AwaitedReports } from '../agent/awaited-reports.ts';
import type { ChatFeed } from '../agent/chat-feed.ts';
import type { CloudBrowsers } from '../agent/cloud-browser.ts';
import type { Connections } from '../connectors/connections.ts';
import type { ConnectorStore } from '../connectors/connector-store.ts';
import type { Pace } from '../agent/pace.ts';
import type { Schedules } from '../schedules/schedules.ts';
import type { AccountStore } from '../store/account-store.ts';
import type { AccessKeys } from '../storage/access-keys.ts';
import type { DeployedSites } from '../store/deployed-sites.ts';
import type { ChatStore } from '../store/chat-store.ts';
import type { ExpertStore } from '../store/expert-store.ts';
import type { ObjectStore } from '../store/object-store.ts';
import type { PhoneSignIns } from '../store/phone-sign-ins.ts';
import type { SiteDomains } from '../store/site-domains.ts';
import type { SupabaseAccount } from '../store/supabase-account.ts';
import type { WorkspaceStore } from '../store/workspace-store.ts';

/** The parts of the service that its operations work with. */
export interface Cloud {
  readonly origin: () => string;
  readonly database: DatabaseSync;
  readonly pace: Pace;
  /** Ends what the service still has to do when it stops. */
  readonly closing: AbortSignal;
  readonly accounts: AccountStore;
  readonly phones: PhoneSignIns;
  readonly workspaces: WorkspaceStore;
  readonly connectors: ConnectorStore;
  readonly connections: Connections;
  readonly chats: ChatStore;
  readonly experts: ExpertStore;
  readonly feed: ChatFeed;
  readonly agent: Agent;
  readonly schedules: Schedules;
  readonly objects: ObjectStore;
  readonly sites: DeployedSites;
  readonly domains: SiteDomains;
  readonly supabase: SupabaseAccount;
  readonly storageOrigin: () => string;
  readonly keys: AccessKeys;
  readonly reports: AwaitedReports;
  readonly browsers: CloudBrowsers;
  /** What the client is told about the service; tests and developers change it. */
  readonly switches: { hasAnnouncements: boolean; hasExperts: boolean; isBusy: boolean };
}
