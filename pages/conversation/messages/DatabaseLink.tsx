import { textOf } from '#pages/base/read-fields.ts';
import { tIn } from '#pages/base/translate.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { serviceSettings } from '#pages/core/service-settings.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { SupabaseLogoIcon } from '#pages/icons/service-logos.tsx';
import styles from './ChatCard.module.css';

/** Leads to the database that belongs to the chat. */
export function DatabaseLink({ chatId, language }: { readonly chatId: number; readonly language: string }) {
  const database = useAppSelector(({ history }) => history.chatHistoryMap[chatId]?.backend_config?.supabase_config);
  const { databaseDashboardUrl: dashboard } = serviceSettings();
  const projectId = textOf(database ?? {}, 'project_id');
  if (!dashboard || !database?.supabase_url || !projectId) return null;
  const open = () => openUrl(`${dashboard}/dashboard/project/${encodeURIComponent(projectId)}`);
  return (
    <button type="button" className={styles.card} onClick={open}>
      <SupabaseLogoIcon />
      {tIn(language, 'supabase_project_dashboard')}
    </button>
  );
}
