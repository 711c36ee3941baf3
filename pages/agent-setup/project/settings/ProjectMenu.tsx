import clsx from 'clsx';
import { useState } from 'react';
import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { WarningIcon } from '#pages/icons/app-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Dropdown, type DropdownMenuItem } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { useSupabaseIntegration } from '../supabase/use-supabase-integration.ts';
import { isUsable, type OrganizationWithProjects, useSupabaseProjects } from '../supabase/use-supabase-projects.ts';
import styles from './ProjectSettings.module.css';

interface ProjectMenuProps {
  readonly onPick: (project: SupabaseConfigEntry) => Promise<void>;
}

/** The user's projects, below their organizations. Without an account, connecting one comes first. */
export function ProjectMenu({ onPick }: ProjectMenuProps) {
  const organizations = useSupabaseProjects();
  const used = useAppSelector(({ user }) => user.supabaseProjectUsedStatus);
  const supabase = useSupabaseIntegration();
  const [isPicking, setIsPicking] = useState(false);
  const isBusy = isPicking || supabase.loading;

  const pick = async (project: SupabaseConfigEntry | undefined) => {
    if (!project) return;
    setIsPicking(true);
    await onPick(project).finally(() => setIsPicking(false));
  };
  const projectItem = (project: SupabaseConfigEntry): DropdownMenuItem => {
    const { project_id: id = '', project_name: name = id } = project;
    const mayUse = isUsable(project);
    const warning = mayUse ? used[id] && t('project_connected_inuse_info') : t('check_supabase_project_status');
    const label = (
      <span className={clsx(styles.project, !mayUse && styles.unusable)}>
        {name}
        {warning && (
          <IconButton tip={warning}>
            <WarningIcon color="currentColor" />
          </IconButton>
        )}
      </span>
    );
    return { key: id, label, disabled: !mayUse, onClick: () => void pick(project) };
  };

  if (organizations.length === 0) {
    return (
      <Button variant="black" loading={isBusy} onClick={() => void supabase.connectSupabase()}>
        {t('project_connect_button')}
      </Button>
    );
  }
  const organizationItem = (organization: OrganizationWithProjects): DropdownMenuItem => ({
    key: organization.id,
    label: organization.name,
    children: [
      ...organization.projects.map(projectItem),
      {
        key: 'add',
        label: t('connect_project_project_add'),
        icon: <AddIcon size={16} />,
        onClick: () => void supabase.createProject(organization).then(pick),
      },
    ],
  });
  const menu: DropdownMenuItem[] = [
    { key: 'organizations', type: 'group', label: t('connect_project_organizations_name') },
    ...organizations.map(organizationItem),
    { key: 'line', type: 'divider' },
    {
      key: 'add',
      label: t('connect_project_organizations_add'),
      icon: <AddIcon size={16} />,
      onClick: () => void supabase.createOrganization(),
    },
  ];
  return (
    <Dropdown menu={menu} disabled={isBusy} iconSize={16}>
      <Button variant="black" loading={isBusy}>
        {t('project_connect_button')}
      </Button>
    </Dropdown>
  );
}
