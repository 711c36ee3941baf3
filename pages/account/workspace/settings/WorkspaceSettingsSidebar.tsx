import { useNavigate } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { openUrl } from '#pages/core/open-url.ts';
import { siteLinks } from '#pages/core/site-links.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { TeamIcon } from '#pages/icons/app-icons.tsx';
import { NavigateBackIcon } from '#pages/icons/navigation-icons.tsx';
import { ProductLogoIcon } from '#pages/icons/product-logos.tsx';
import { UserPicture } from '../../menu/UserPicture.tsx';
import { WorkspaceNameEditor } from './WorkspaceNameEditor.tsx';
import styles from './WorkspaceSettingsSidebar.module.css';

export function WorkspaceSettingsSidebar() {
  const navigate = useNavigate();
  const name = useAppSelector(({ user }) => user.subUserName || user.userName);
  const picture = useAppSelector(({ user }) => user.webAvatar);
  return (
    <aside className={styles.sidebar} aria-label={t('sidebar')}>
      <button
        type="button"
        className={styles.logo}
        title="Orbisk"
        aria-label={t('visit_site')}
        onClick={() => openUrl(siteLinks().site)}
      >
        <ProductLogoIcon />
      </button>
      <button type="button" className={styles.back} onClick={() => void navigate('/', { replace: true })}>
        <NavigateBackIcon />
        {t('Workspace_sidebar_back_btn')}
      </button>
      <WorkspaceNameEditor />
      <h2 className={styles.group}>{t('Workspace_sidebar_settings_item')}</h2>
      <p className={styles.section}>
        <TeamIcon />
        {t('Workspace_sidebar_members_item')}
      </p>
      <div className={styles.user}>
        <UserPicture key={picture} address={picture} />
        <span className={styles.name}>{name}</span>
      </div>
    </aside>
  );
}
