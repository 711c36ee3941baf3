import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import { t, type TextKey } from '#pages/base/translate.ts';
import { accepted, isAccepted } from '#pages/core/api/agent-operation.ts';
import { QUIETLY } from '#pages/core/api/quietly.ts';
import { supabaseApi, type SupabaseOrganization } from '#pages/core/api/supabase.ts';
import { changeUserExtraInfo } from '#pages/core/store/slices/user-slice.ts';
import { toast } from '#pages/core/toast.ts';
import { reasonOf } from './reason-of.ts';
import { type AccountListing, supabaseEntries, grantOf } from './supabase-entries.ts';
import { getValidAccessToken, knownEntries } from './supabase-grants.ts';
import { openDashboard } from './sync-supabase.ts';

/** The provider makes no more of them for free; the user decides in its dashboard. */
const FREE_PROJECTS = 2;

/**
 * Makes a project in an organization of the user's. Nothing comes back if it failed, which the user has been told, or
 * where they make it themselves in the provider's dashboard.
 */
export async function createProject(organization: SupabaseOrganization): Promise<SupabaseConfigEntry | undefined> {
  const isOwn = ({ organization_id: id, project_id }: SupabaseConfigEntry) => id === organization.id && project_id;
  if (knownEntries().filter(isOwn).length >= FREE_PROJECTS) {
    openDashboard(`new/${organization.id}`);
    return undefined;
  }
  const access_token = await getValidAccessToken(organization.id);
  if (!access_token) return undefined;
  toast.loading(t('creating_default_supabase_project'));
  try {
    const answer = accepted(
      await supabaseApi.createSupabaseProject({ access_token, organization_id: organization.id }, QUIETLY),
    );
    if (!answer.project) {
      toast.clear();
      openDashboard(`org/${organization.id}`);
      return undefined;
    }
    const made = await keep({ organizations: [organization], projects: [answer.project] }, organization.id);
    toast.success(t('default_project_created_successfully'));
    return made;
  } catch (error) {
    return tellFailure('failed_to_create_default_project', error);
  }
}

/** Makes an organization; where the provider doesn't let others do that, the user makes it in its dashboard. */
export async function createOrganization(): Promise<void> {
  const [first] = knownEntries();
  const access_token = first && (await getValidAccessToken(first.organization_id));
  if (!access_token) return;
  toast.loading(t('creating_supabase_organization'));
  try {
    const answer = await supabaseApi.createSupabaseOrganization({ access_token }, QUIETLY);
    if (!isAccepted(answer) || !answer.organization?.id) {
      toast.clear();
      openDashboard('new');
      return;
    }
    await keep({ organizations: [answer.organization] }, first.organization_id);
    toast.success(t('organization_created_successfully'));
  } catch (error) {
    tellFailure('failed_to_create_organization', error);
  }
}

/** Adds what was made with the grant of an organization. */
async function keep(account: AccountListing, organizationId: string): Promise<SupabaseConfigEntry | undefined> {
  let made: SupabaseConfigEntry | undefined;
  const isSaved = await changeUserExtraInfo('supabase_config_list', (entries = []) => {
    const grant = grantOf(entries, organizationId);
    if (!grant) return entries;
    [made] = supabaseEntries(account, grant);
    // An organization stands for itself only as long as it has no project.
    const others = entries.filter((entry) => entry.project_id || entry.organization_id !== made?.organization_id);
    return made ? [...others, made] : others;
  });
  if (!isSaved) throw new Error(t('supabase_save_config_failed'));
  return made;
}

function tellFailure(text: TextKey & `failed_to_create_${string}`, error: unknown): undefined {
  const reason = reasonOf(error);
  console.error('Failed to create something at Supabase:', reason);
  toast.error(t(text, reason));
}
