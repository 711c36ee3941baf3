import clsx from 'clsx';
import { useState } from 'react';
import type { ChatWebsite } from '#contract/records/chat.ts';
import { WebsiteEnv } from '#contract/records/website-codes.ts';
import { tIn } from '#pages/base/translate.ts';
import { ChevronIcon } from '#pages/icons/navigation-icons.tsx';
import { DeployedWebsiteCard } from './DeployedWebsiteCard.tsx';
import styles from './WebsiteCardList.module.css';

interface WebsiteCardListProps {
  readonly websites: readonly ChatWebsite[];
  readonly language?: string;
}

/** The newest of the published sites, and the others behind a button. */
export function WebsiteCardList({ websites, language }: WebsiteCardListProps) {
  const [isOpen, setIsOpen] = useState(false);
  const published = websites
    .filter(({ mode = WebsiteEnv.Prod }) => mode === WebsiteEnv.Prod)
    .toSorted((a, b) => (b.create_timestamp ?? 0) - (a.create_timestamp ?? 0));
  if (published.length === 0) return null;
  const hidden = published.length - 1;
  return (
    <div className={styles.list}>
      {(isOpen ? published : published.slice(0, 1)).map((website) => (
        <DeployedWebsiteCard key={website.website_id} website={website} language={language} className={styles.card} />
      ))}
      {hidden > 0 && (
        <button
          type="button"
          aria-expanded={isOpen}
          className={clsx(styles.toggle, isOpen && styles.open)}
          onClick={() => setIsOpen(!isOpen)}
        >
          {isOpen
            ? tIn(language, 'website_collapse')
            : `${tIn(language, 'website_expand')} (${hidden} ${tIn(language, 'website_more')})`}
          <ChevronIcon size={16} />
        </button>
      )}
    </div>
  );
}
