import { t } from '#pages/base/translate.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import { Avatar } from '#pages/ui/pictures/Avatar.tsx';
import styles from './ExpertPreviewPane.module.css';

interface TrialIntroductionProps {
  readonly name: string;
  readonly description: string;
  readonly iconUrl?: string;
}

/** The expert as others will meet it. */
export function TrialIntroduction({ name, description, iconUrl }: TrialIntroductionProps) {
  const maker = useAppSelector(({ user }) => user.subUserName || user.userName);
  return (
    <div className={styles.introduction}>
      <Avatar name={name} iconUrl={iconUrl} size={48} />
      <h2 className={styles.name}>{name}</h2>
      <p className={styles.description}>{description}</p>
      {maker && <p className={styles.maker}>{t('expert_by', maker)}</p>}
    </div>
  );
}
