import { useState } from 'react';
import { ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert } from '#contract/records/expert.ts';
import { t, textOrKey } from '#pages/base/translate.ts';
import { PanelLockIcon } from '#pages/icons/panel-icons.tsx';
import { UtilityEyeIcon, UtilityChevronPairIcon } from '#pages/icons/utility-icons.tsx';
import { Avatar } from '#pages/ui/Avatar.tsx';
import styles from './ExpertShelf.module.css';

interface ExpertShelfProps {
  readonly mine: readonly Expert[];
  readonly official: readonly Expert[];
  readonly onOpen: (expert: Expert) => void;
}

/** Cards that are shown before somebody asks for more. */
const SHOWN = 4;

/** One row of experts: the user's own, if there are any, or the official ones. */
export function ExpertShelf({ mine, official, onOpen }: ExpertShelfProps) {
  const [showsMine, setShowsMine] = useState(mine.length > 0);
  const [isExpanded, setIsExpanded] = useState(false);
  if (mine.length + official.length === 0) return null;

  const listed = showsMine ? mine : official;
  const choose = (isMine: boolean) => {
    setShowsMine(isMine);
    setIsExpanded(false);
  };
  return (
    <section className={styles.shelf}>
      <header className={styles.header}>
        {mine.length > 0 && (
          <button type="button" className={styles.tab} aria-pressed={showsMine} onClick={() => choose(true)}>
            {t('home_experts_my_tab')}
          </button>
        )}
        {official.length > 0 && (
          <button type="button" className={styles.tab} aria-pressed={!showsMine} onClick={() => choose(false)}>
            {t('home_experts_orbisk_tab')}
          </button>
        )}
        {listed.length > SHOWN && (
          <button
            type="button"
            className={styles.more}
            aria-expanded={isExpanded}
            onClick={() => setIsExpanded(!isExpanded)}
          >
            {t(isExpanded ? 'show_less' : 'show_more')}
            <UtilityChevronPairIcon expanded={isExpanded} />
          </button>
        )}
      </header>
      <ul className={styles.cards}>
        {(isExpanded ? listed : listed.slice(0, SHOWN)).map((expert) => (
          <li key={expert.id}>
            <HomeExpertCard expert={expert} isOfficial={!showsMine} onOpen={() => onOpen(expert)} />
          </li>
        ))}
      </ul>
    </section>
  );
}

interface HomeExpertCardProps {
  readonly expert: Expert;
  readonly isOfficial: boolean;
  readonly onOpen: () => void;
}

function HomeExpertCard({ expert, isOfficial, onOpen }: HomeExpertCardProps) {
  const { name, description, icon_url: icon, featured_tags: tags = [], view_count: views = 0 } = expert;
  const isPrivate = expert.publish_status === ExpertVisibility.Private;
  return (
    <button type="button" className={styles.card} onClick={onOpen}>
      <span className={styles.top}>
        <Avatar name={name} iconUrl={icon} />
        {tags.map((tag) => (
          <span key={tag} className={styles.tag}>
            {textOrKey(tag)}
          </span>
        ))}
      </span>
      <strong className={styles.name}>{name || '-'}</strong>
      <span className={styles.description}>{description || '-'}</span>
      <span className={styles.footer}>
        <span className={styles.reach}>
          {isPrivate && <PanelLockIcon />}
          {!isPrivate && !isOfficial && <UtilityEyeIcon isVisible size={14} />}
          {isPrivate ? t('expert_only_me') : t(isOfficial ? 'by_orbisk' : 'expert_publish_option_store')}
        </span>
        {views > 0 && `${views} ${t('expert_views_count')}`}
      </span>
    </button>
  );
}
