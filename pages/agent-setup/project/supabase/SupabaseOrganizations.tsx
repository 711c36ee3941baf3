import { t } from '#pages/base/translate.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { SupabaseLogoIcon } from '#pages/icons/service-logos.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import type { SupabaseIntegration } from './use-supabase-integration.ts';
import { useSupabaseProjects } from './use-supabase-projects.ts';
import styles from './Supabase.module.css';

/** Everything that the user has connected. */
export function SupabaseOrganizations({ supabase }: { readonly supabase: SupabaseIntegration }) {
  const organizations = useSupabaseProjects();
  return (
    <>
      <table className={styles.table}>
        <thead>
          <tr>
            <th>{t('supabase_organization')}</th>
            <th>{t('supabase_project')}</th>
          </tr>
        </thead>
        <tbody>
          {organizations.map(({ id, name, projects }) => (
            <tr key={id}>
              <td>
                <span className={styles.organization}>
                  <SupabaseLogoIcon />
                  {name}
                </span>
              </td>
              <td>
                {projects.map((project) => (
                  <div key={project.project_id}>{project.project_name ?? project.project_id}</div>
                ))}
              </td>
            </tr>
          ))}
        </tbody>
      </table>
      <Button
        variant="white"
        className={styles.add}
        loading={supabase.loading}
        onClick={() => void supabase.connectSupabase()}
      >
        <AddIcon size={16} />
        {t('add_more_organization')}
      </Button>
    </>
  );
}
