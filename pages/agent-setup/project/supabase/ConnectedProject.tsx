import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import styles from './Supabase.module.css';

/** What a chat is connected to, for whoever looks back at the agent's request. */
export function ConnectedProject({ chatId = 0 }: { readonly chatId?: number }) {
  const project = useAppSelector(({ history }) => history.chatHistoryMap[chatId]?.backend_config?.supabase_config);
  return (
    <dl className={styles.connected}>
      <dt>{t('supabase_organization')}</dt>
      <dd>{project?.organization_name || '–'}</dd>
      <dt>{t('supabase_project')}</dt>
      <dd>{project?.project_name || '–'}</dd>
    </dl>
  );
}
