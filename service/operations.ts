import { chatOperations } from './chat.ts';
import type { Cloud } from './cloud.ts';
import { connectorOperations } from './connectors.ts';
import { expertOperations } from './experts.ts';
import { heartbeatOperations } from './heartbeat.ts';
import { localToolOperations } from './local-tools.ts';
import { logOperations } from './logs.ts';
import { metricOperations } from './metrics.ts';
import type { Operations } from './operation.ts';
import { storageOperations } from './storage.ts';
import { subAgentOperations } from './sub-agents.ts';
import { uploadOperations } from './upload.ts';
import { userSettingsOperations } from './user-settings.ts';
import { userOperations } from './users.ts';
import { documentPages } from './web/documents.ts';
import { pictures } from './web/pictures.ts';
import { providerPages } from './web/providers.ts';
import { type LinkOptions, signInPages } from './web/sign-in.ts';
import { sites } from './web/sites.ts';
import { websiteOperations } from './website.ts';
import { workspaceOperations } from './workspaces.ts';

/** Everything that the service answers, group by group. */
export const serviceOperations = (cloud: Cloud, links: LinkOptions): readonly Operations[] => [
  chatOperations(cloud),
  connectorOperations,
  expertOperations(cloud),
  heartbeatOperations,
  localToolOperations(cloud),
  logOperations(cloud),
  metricOperations,
  storageOperations(cloud),
  subAgentOperations(cloud),
  uploadOperations(cloud),
  userOperations(cloud),
  userSettingsOperations(cloud),
  websiteOperations(cloud),
  workspaceOperations,
  documentPages,
  pictures,
  providerPages(cloud.accounts),
  ...signInPages(cloud.accounts, links),
  sites(cloud.objects),
];
