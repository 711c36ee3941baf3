import { useCallback } from 'react';
import { useNavigate } from 'react-router';
import { ExpertVisibility } from '#contract/records/expert-codes.ts';
import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { ExpertTab } from '#pages/core/store/slices/expert-slice.ts';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { useLoadAtEnd } from '#pages/ui/scrolling/use-load-at-end.ts';
import { builderUrl } from './builder-url.ts';
import { ExpertCard } from './ExpertCard.tsx';
import styles from './ExpertGrid.module.css';
import { useExpertList } from './use-expert-list.ts';

/** A list of experts that goes on as the user scrolls. */
export function ExpertGrid({ tab }: { readonly tab: ExpertTab }) {
  const navigate = useNavigate();
  const list = useExpertList(tab);
  const { experts, isLoading, isLoadingMore, hasFailed, hasMore } = list;
  const end = useLoadAtEnd({ hasMore: hasMore && !hasFailed, page: list.page, loadMore: list.loadMore });
  const isMine = tab === ExpertTab.MyExperts;

  const open = useCallback(
    (expert: Expert) => {
      if (expert.publish_status === ExpertVisibility.Draft) void navigate(builderUrl(expert));
      else openDialog('expertDetail', { expertId: expert.id });
    },
    [navigate],
  );
  return (
    <div className={styles.list} aria-busy={isLoading}>
      <ul className={styles.grid}>
        {experts.map((expert) => (
          <ExpertCard key={expert.id} expert={expert} isMine={isMine} onOpen={open} />
        ))}
      </ul>
      {hasFailed ? (
        <LoadFailure onRetry={list.retry} />
      ) : isLoadingMore || (isLoading && experts.length === 0) ? (
        <LateLoader />
      ) : experts.length === 0 ? (
        <p className={styles.empty}>{t(isMine ? 'expert_detail_page_no_experts_yet' : 'empty_experts_tip')}</p>
      ) : (
        !hasMore && !isLoading && <p className={styles.end}>{t('general_bottom_no_more')}</p>
      )}
      <div ref={end} className={styles.sentinel} />
    </div>
  );
}
