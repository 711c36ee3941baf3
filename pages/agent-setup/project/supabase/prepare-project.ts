import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import { isAccepted } from '#pages/core/api/agent-operation.ts';
import { supabaseApi } from '#pages/core/api/supabase.ts';
import { getValidAccessToken, knownEntries } from './supabase-grants.ts';

/**
 * A project as the agent gets it: with a token that works, and with its address and key of today. Nothing if there is no
 * such token, which the user has been told.
 */
export async function prepareProject(project: SupabaseConfigEntry): Promise<SupabaseConfigEntry | undefined> {
  const { organization_id: organization, project_id = '' } = project;
  const access_token = await getValidAccessToken(organization);
  if (!access_token) return undefined;
  const known = knownEntries().find((entry) => entry.project_id === project_id) ?? project;
  try {
    const answer = await supabaseApi.getSupabaseProject({ project_id, access_token }, { showToast: false });
    const { name, supabase_url, anon_key } = (isAccepted(answer) && answer.project) || {};
    return {
      ...known,
      access_token,
      project_name: name ?? known.project_name,
      supabase_url: supabase_url ?? known.supabase_url,
      supabase_anon_key: anon_key ?? known.supabase_anon_key,
    };
  } catch (error) {
    console.error('Failed to read a project at Supabase:', (error as Error).message);
    return { ...known, access_token };
  }
}
