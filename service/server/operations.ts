import { chatOperations } from '../api/chat.ts';
import { chatSettingsOperations } from '../api/chat-settings.ts';
import { connectorOperations } from '../api/connectors.ts';
import { expertOperations } from '../api/experts.ts';
import { galleryOperations } from '../api/gallery.ts';
import { metricOperations } from '../api/metrics.ts';
import { scheduleOperations } from '../api/schedules.ts';
import { searchOperations } from '../api/search.ts';
import { storageOperations } from '../api/storage.ts';
import { subAgentOperations } from '../api/sub-agents.ts';
import { supabaseCreations, supabaseOperations } from '../api/supabase.ts';
import { userOperations } from '../api/users.ts';
import { websiteOperations } from '../api/website.ts';
import { workspaceOperations } from '../api/workspaces.ts';
import { hostedServerPages } from '../connectors/hosted-server-pages.ts';
import { heartbeatOperations } from '../shell/heartbeat.ts';
import { logOperations } from '../shell/logs.ts';
import { uploadOperations } from '../storage/uploads.ts';
import { browserViewer } from '../web/browser-viewer.ts';
import { documentPages } from '../web/documents.ts';
import { entriPages } from '../web/entri.ts';
import { mailPages } from '../web/mails.ts';
import { phonePages } from '../web/phone.ts';
import { pictures } from '../web/pictures.ts';
import { providerPages } from '../web/providers.ts';
import { type LinkOptions, signInPages } from '../web/sign-in.ts';
import { shop } from '../web/shop.ts';
import { sites } from '../web/sites.ts';
import { supabasePages } from '../web/supabase.ts';
import { taskPages } from '../web/tasks.ts';
import type { Cloud } from './cloud.ts';
import type { Operations } from './operation.ts';

/** Everything that the service answers, group by group. */
export const serviceOperations = (cloud: Cloud, links: LinkOptions): readonly Operations[] => [
  chatOperations(cloud),
  chatSettingsOperations(cloud),
  connectorOperations(cloud),
  expertOperations(cloud),
  galleryOperations(cloud),
  heartbeatOperations,
  logOperations(cloud),
  metricOperations,
  scheduleOperations(cloud),
  searchOperations(cloud),
  storageOperations(cloud),
  subAgentOperations(cloud),
  supabaseOperations(cloud),
  supabaseCreations(cloud),
  uploadOperations(cloud),
  userOperations(cloud),
  websiteOperations(cloud),
  workspaceOperations(cloud),
  ...browserViewer(cloud),
  documentPages,
  entriPages(cloud),
  hostedServerPages(cloud),
  pictures,
  providerPages(cloud.accounts),
  ...mailPages(cloud.workspaces),
  ...phonePages(cloud.phones),
  ...signInPages(cloud.accounts, links),
  ...shop(),
  sites(cloud),
  ...supabasePages(cloud.supabase),
  ...taskPages(cloud),
];
