import clsx from 'clsx';
import { memo, useState } from 'react';
import type { Expert } from '#contract/records/expert.ts';
import { ExpertCardActions } from './ExpertCardActions.tsx';
import styles from './ExpertCard.module.css';
import { ExpertCardFace } from './ExpertCardFace.tsx';

interface ExpertCardProps {
  readonly expert: Expert;
  /** In the list of the user's own. */
  readonly isMine: boolean;
  readonly onOpen: (expert: Expert) => void;
}

/** One of hundreds: its buttons are made when somebody comes near. */
export const ExpertCard = memo(function ExpertCard({ expert, isMine, onOpen }: ExpertCardProps) {
  const [hasActions, setHasActions] = useState(false);
  const [isMenuOpen, setIsMenuOpen] = useState(false);
  const addActions = () => setHasActions(true);
  return (
    <li>
      <div role="presentation" className={styles.cell} onPointerEnter={addActions} onFocus={addActions}>
        <button type="button" className={styles.card} onClick={() => onOpen(expert)}>
          <ExpertCardFace expert={expert} isMine={isMine} />
        </button>
        {hasActions && (
          <div className={clsx(styles.actions, isMenuOpen && styles.shown)}>
            <ExpertCardActions expert={expert} isMine={isMine} onMenuChange={setIsMenuOpen} />
          </div>
        )}
      </div>
    </li>
  );
});
