import { useNavigate } from 'react-router';
import { t } from '#pages/base/translate.ts';
import { received } from '#pages/core/api/done.ts';
import { buildExpertUrl } from '#pages/core/page-paths.ts';
import { isLoggedIn } from '#pages/core/sign-in/is-logged-in.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { createExpertDraft } from '#pages/core/store/slices/expert-slice.ts';
import { AddIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '#pages/ui/buttons/Button.tsx';
import styles from './ExpertsPage.module.css';

/** Begins an expert of the user's own. */
export function CreateExpertButton() {
  const dispatch = useAppDispatch();
  const navigate = useNavigate();
  const isCreating = useAppSelector(({ expert }) => expert.loading.createDraft);

  const create = async () => {
    if (!isLoggedIn()) return openDialog('signIn');
    const asked = dispatch(createExpertDraft({})).unwrap();
    const draft_chat_id = await received(asked, 'draft_chat_id', 'create_expert_failed');
    const isStillHere = location.pathname === '/experts';
    if (draft_chat_id && isStillHere) await navigate(buildExpertUrl('/expert/draft', { draft_chat_id }));
    return undefined;
  };
  return (
    <Button variant="black" loading={isCreating} onClick={() => void create()}>
      <span className={styles.create}>
        <AddIcon size={16} />
        {t('experts_create_btn')}
      </span>
    </Button>
  );
}
