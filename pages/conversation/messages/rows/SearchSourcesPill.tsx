import type { SearchItem } from '#contract/records/message.ts';
import { studioActions } from '#pages/core/store/slices/studio-slice.ts';
import { tIn } from '#pages/base/translate.ts';
import { useChatSurroundings } from '#pages/content/chat-surroundings.ts';
import { SiteIcon } from '#pages/content/steps/SiteIcon.tsx';
import { useAppDispatch } from '#pages/core/store/hooks.ts';
import styles from './SearchSourcesPill.module.css';

interface SearchSourcesPillProps {
  readonly list?: readonly SearchItem[];
  readonly language?: string;
}

/** Opens the list of what an answer was found in. */
export function SearchSourcesPill({ list = [], language }: SearchSourcesPillProps) {
  const dispatch = useAppDispatch();
  const { hasPanel } = useChatSurroundings();
  if (list.length === 0 || !hasPanel) return null;
  return (
    <button type="button" className={styles.pill} onClick={() => dispatch(studioActions.setSearcSourceList([...list]))}>
      <span className={styles.icons}>
        {list.slice(0, 3).map(({ link = '' }) => (
          <SiteIcon key={link} address={link} className={styles.icon} />
        ))}
      </span>
      {list.length} {tIn(language, list.length > 1 ? 'search_sources' : 'search_source')}
    </button>
  );
}
