import { t } from '#pages/base/translate.ts';
import { accepted } from '#pages/core/api/agent-operation.ts';
import { reportMetric } from '#pages/core/api/metrics.ts';
import { QUIETLY } from '#pages/core/api/quietly.ts';
import { supabaseApi } from '#pages/core/api/supabase.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { changeUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { reasonOf } from './reason-of.ts';
import { mergeAccount, toGrant } from './supabase-entries.ts';

/**
 * Lets the user sign in to the provider of their databases, in a window of its own, and keeps what they allow. Answers
 * whether that is done; a closed window leaves everything as it was.
 */
export async function connectSupabase(): Promise<boolean> {
  const { siteOrigin, supabaseOrigin, supabaseClientId } = serviceSettings();
  const redirectUri = `${siteOrigin}/supabase/callback`;
  const state = crypto.randomUUID();
  const query = new URLSearchParams({
    client_id: supabaseClientId,
    redirect_uri: redirectUri,
    response_type: 'code',
    scope: 'all',
    state,
  });
  const authUrl = `${supabaseOrigin}/v1/oauth/authorize?${query.toString()}`;
  try {
    const answer = await desktopAPI.supabaseOAuth({ authUrl, redirectUri });
    if (answer.error === 'cancelled') return false;
    if (!answer.success) throw new Error(answer.error);
    if (answer.state !== state) throw new Error(t('answer_of_another_sign_in'));
    await keepAccount(answer.code, redirectUri);
    report('success');
    toast.success(t('supabase_connection_success'));
    return true;
  } catch (error) {
    const reason = reasonOf(error);
    console.error('Failed to connect Supabase:', reason);
    report('error');
    toast.error(t('supabase_auth_failed', reason));
    return false;
  }
}

async function keepAccount(code: string, redirect_uri: string): Promise<void> {
  const tokens = await supabaseApi.exchangeSupabaseCode({ code, redirect_uri }, QUIETLY);
  const { access_token } = tokens;
  if (!access_token) throw new Error(tokens.base_resp?.status_msg || 'No access token received');
  const [{ organizations }, { projects }] = await Promise.all([
    supabaseApi.listSupabaseOrganizations({ access_token }, QUIETLY).then(accepted),
    supabaseApi.listSupabaseProjects({ access_token }, QUIETLY).then(accepted),
  ]);
  const isSaved = await changeUserExtraInfo('supabase_config_list', (entries = []) =>
    mergeAccount(entries, { organizations, projects }, toGrant(tokens)),
  );
  if (!isSaved) throw new Error(t('supabase_save_config_failed'));
}

function report(type: 'success' | 'error'): void {
  reportMetric({ name: 'supabase_oauth_v2', tags: { type, flow: 'desktop_window' } }).catch(() => {});
}
