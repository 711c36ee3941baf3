import { useMemo } from 'react';
import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import type { SupabaseOrganization } from '#pages/core/api/supabase.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';

export interface OrganizationWithProjects extends SupabaseOrganization {
  readonly projects: readonly SupabaseConfigEntry[];
}

/** Others are paused, or still being set up. */
export const isUsable = ({ status }: SupabaseConfigEntry): boolean => !status || status === 'ACTIVE_HEALTHY';

/** The organizations that the user has connected, with their projects. */
export function useSupabaseProjects(): readonly OrganizationWithProjects[] {
  const entries = useAppSelector(({ user }) => user.userExtraInfo?.supabase_config_list);
  return useMemo(() => groupProjects(entries ?? []), [entries]);
}

function groupProjects(entries: readonly SupabaseConfigEntry[]): OrganizationWithProjects[] {
  const byOrganization = Map.groupBy(entries, (entry) => entry.organization_id);
  return [...byOrganization].map(([id, own]) => ({
    id,
    name: own.find((entry) => entry.organization_name)?.organization_name ?? id,
    projects: [...Map.groupBy(own, (entry) => entry.project_id)].flatMap(([projectId, [first]]) =>
      projectId && first ? [first] : [],
    ),
  }));
}
