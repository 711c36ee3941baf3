import type { SupabaseConfigEntry } from '#contract/records/user.ts';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { toast } from '#pages/core/toast.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { SettingRow } from '#pages/ui/fields/SettingRow.tsx';
import { SupabaseModalScope } from '../access-requests.ts';
import { prepareProject } from '../supabase/prepare-project.ts';
import { ProjectMenu } from './ProjectMenu.tsx';
import styles from './ProjectSettings.module.css';
import { useProjectSettings } from './use-project-settings.ts';

interface DatabaseTabProps {
  readonly onSaving: (isSaving: boolean) => void;
}

/** Which of the user's databases the agent works with. */
export function DatabaseTab({ onSaving }: DatabaseTabProps) {
  const { project, save } = useProjectSettings();
  const isUsed = useAppSelector(({ user }) => user.supabaseProjectUsedStatus[project?.project_id ?? '']);

  const connect = async (chosen: SupabaseConfigEntry) => {
    onSaving(true);
    try {
      const prepared = await prepareProject(chosen);
      if (prepared && (await save({ supabase_config: prepared }))) toast.success(t('Supabase_msg_connected'));
    } finally {
      onSaving(false);
    }
  };
  const askToDisconnect = () =>
    openDialog('confirm', {
      title: t('disconnect_supabase_title'),
      text: t('disconnect_supabase_description'),
      button: t('disconnect_supabase_disconnect'),
      act: () => save({ supabase_config: {} }),
    });

  return (
    <ul className={styles.rows}>
      {project?.project_id ? (
        <>
          <SettingRow
            title={`${t('supabase_project_name')}: ${project.project_name ?? project.project_id}`}
            tag={t('project_connected_tag')}
            text={t('project_connected_info')}
          >
            <Button variant="white" onClick={askToDisconnect}>
              {t('disconnect_supabase_disconnect')}
            </Button>
          </SettingRow>
          {isUsed && <li className={styles.warning}>{t('project_connected_inuse_info')}</li>}
        </>
      ) : (
        <SettingRow title={t('supabase_project_name')} text={t('supabase_project_info')}>
          <ProjectMenu onPick={connect} />
        </SettingRow>
      )}
      <SettingRow title={t('supabase_organizations_name')} text={t('supabase_organizations_info')}>
        <Button variant="white" onClick={() => openDialog('database', { type: SupabaseModalScope.User })}>
          {t('organizations_manage_button')}
        </Button>
      </SettingRow>
    </ul>
  );
}
