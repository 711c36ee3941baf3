import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { Avatar } from '#pages/ui/pictures/Avatar.tsx';
import styles from './ExpertHeader.module.css';

/** Who the expert is. */
export function ExpertHeader({ expert }: { readonly expert: Expert }) {
  const { name, icon_url: icon, description, creator_name: creator } = expert;
  return (
    <header className={styles.header}>
      <Avatar name={name} iconUrl={icon} size={48} />
      <h1 className={styles.name}>{name}</h1>
      <p className={styles.maker}>{`${t('made_by')} ${creator || t('brand_name')}`}</p>
      {description && <p className={styles.description}>{description}</p>}
    </header>
  );
}
