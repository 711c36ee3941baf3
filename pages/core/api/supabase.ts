import type { ApiEnvelope } from '#contract/records/envelope.ts';
import { type Answer, agentOperation, agentQuery } from './agent-operation.ts';
import type { RequestOptions } from './send-request.ts';

export interface SupabaseOrganization {
  id: string;
  name: string;
}
export interface SupabaseProject {
  id: string;
  name: string;
  organization_id: string;
  supabase_url?: string;
  supabase_anon_key?: string;
  /** The same key; which name it has depends on the operation. */
  anon_key?: string;
  region?: string;
  status?: string;
}

type OneToken = { access_token: string };
/** `expires_in` counts seconds. */
type Tokens = OneToken & { refresh_token: string; expires_in: number };

/** The user's databases. The service speaks to their provider, as only it knows the application's secret there. */
export const supabaseApi = {
  exchangeSupabaseCode: agentOperation<{ code: string; redirect_uri: string }, Tokens>('supabase/token'),
  refreshSupabaseToken: agentOperation<{ refresh_token: string }, Tokens>('supabase/refresh_token'),
  listSupabaseOrganizations: agentQuery<OneToken, { organizations: SupabaseOrganization[] }>('supabase/organizations'),
  createSupabaseOrganization: agentOperation<OneToken, { organization: SupabaseOrganization }>(
    'supabase/organizations',
  ),
  listSupabaseProjects: agentQuery<OneToken, { projects: SupabaseProject[] }>('supabase/projects'),
  createSupabaseProject: agentOperation<OneToken & { organization_id: string }, { project: SupabaseProject }>(
    'supabase/projects',
  ),
  getSupabaseProject: (
    request: OneToken & { project_id: string },
    options?: RequestOptions,
  ): Promise<ApiEnvelope & Answer<{ project: SupabaseProject }>> =>
    agentQuery<typeof request, { project: SupabaseProject }>(
      `supabase/projects/${encodeURIComponent(request.project_id)}`,
    )(request, options),
  fetchSupabaseSyncData: agentOperation<
    OneToken,
    { data: { organizations: SupabaseOrganization[]; projects: SupabaseProject[] } }
  >('supabase/sync_data'),
};
