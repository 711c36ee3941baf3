import { useState } from 'react';
import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { ExpertCardFace } from '#pages/experts/gallery/ExpertCardFace.tsx';
import { UtilityChevronPairIcon } from '#pages/icons/utility-icons.tsx';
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
            <button type="button" className={styles.card} onClick={() => onOpen(expert)}>
              <ExpertCardFace expert={expert} isMine={showsMine} hasTags />
            </button>
          </li>
        ))}
      </ul>
    </section>
  );
}
