import { useMemo } from 'react';
import { useNavigate } from 'react-router';
import type { Expert } from '#contract/records/expert.ts';
import { t } from '#pages/base/translate.ts';
import { openPage } from '#pages/chat/tasks/open-page.ts';
import { buildExpertUrl } from '#pages/core/page-paths.ts';
import { appStore } from '#pages/core/store/app-store.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { useAppSelector } from '#pages/core/store/hooks.ts';
import type { AppState } from '#pages/core/store/state.ts';
import { useLoaded } from '#pages/core/use-loaded.ts';
import { ModalCloseIcon, MoreIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { Dropdown } from '#pages/ui/menus/Dropdown.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { LateLoader } from '#pages/ui/loading/LateLoader.tsx';
import { LoadFailure } from '#pages/ui/loading/LoadFailure.tsx';
import { copyLinkItem, duplicateItem, pinItem } from '../expert-menu.tsx';
import { type ExpertAnswer, expertLoader } from './expert-answer.ts';
import { ExpertCapabilities } from './ExpertCapabilities.tsx';
import styles from './ExpertDetailModal.module.css';
import { ExpertHeader } from './ExpertHeader.tsx';

/** Everything about one expert, before somebody works with it. */
export default function ExpertDetailModal({ isOpen, request, close }: DialogProps<'expertDetail'>) {
  const { expertId } = request;
  const navigate = useNavigate();
  const listed = useAppSelector((state) => findListed(state, expertId));
  const isPinned = useAppSelector(({ expert }) => expert.pinnedExperts.some(({ id }) => id === expertId));
  const load = useMemo(() => expertLoader(request.expertId, false), [request]);
  const answer = useLoaded(
    async (quietly): Promise<ExpertAnswer> => {
      const known = findListed(appStore.getState(), expertId);
      return known ? { expert: known } : load(quietly);
    },
    [load, expertId],
  );
  const expert = listed ?? answer.data?.expert;

  const startChat = () => {
    close();
    void openPage(buildExpertUrl('/expert/chat', { expert_id: expertId }), navigate);
  };
  return (
    <CustomModal
      open={isOpen}
      label={expert?.name ?? t('expert')}
      width={480}
      maxHeight="90%"
      closeOnEscape
      onCancel={close}
      footer={
        expert && (
          <div className={styles.footer}>
            <Button variant="black" className={styles.start} onClick={startChat}>
              {t('start_chat')}
            </Button>
          </div>
        )
      }
    >
      <div className={styles.buttons}>
        {expert && (
          <Dropdown
            menu={[pinItem(expert, isPinned), copyLinkItem(expert), duplicateItem(expert)]}
            placement="bottomRight"
            iconSize={16}
          >
            <IconButton label={t('more_actions')}>
              <MoreIcon />
            </IconButton>
          </Dropdown>
        )}
        <IconButton label={t('close')} onClick={close}>
          <ModalCloseIcon />
        </IconButton>
      </div>
      {expert ? (
        <>
          <ExpertHeader expert={expert} />
          <ExpertCapabilities expert={expert} />
        </>
      ) : answer.state === 'loading' ? (
        <LateLoader />
      ) : (
        <LoadFailure text={answer.data?.refusal ?? t('get_expert_failed')} onRetry={answer.reload} />
      )}
    </CustomModal>
  );
}

/** What the list knew is shown at once. */
const findListed = ({ expert }: AppState, expertId: number): Expert | undefined =>
  Object.values(expert.experts)
    .flat()
    .find(({ id }) => id === expertId);
