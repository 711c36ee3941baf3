import { tIn } from '#pages/base/translate.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { SupabaseLogoIcon } from '#pages/icons/service-logos.tsx';
import styles from './ChatCard.module.css';

/** Leads to the database that belongs to the chat. */
export function DatabaseLink({ chatId, language }: { readonly chatId: number; readonly language: string }) {
  const database = useAppSelector(({ history }) => history.chatHistoryMap[chatId]?.backend_config?.supabase_config);
  if (!database?.supabase_url || !database.project_id) return null;
  const projectId = encodeURIComponent(database.project_id);
  const open = () => openUrl(`${serviceSettings().supabaseDashboardOrigin}/dashboard/project/${projectId}`);
  return (
    <button type="button" className={styles.card} onClick={open}>
      <SupabaseLogoIcon />
      {tIn(language, 'supabase_project_dashboard')}
    </button>
  );
}
