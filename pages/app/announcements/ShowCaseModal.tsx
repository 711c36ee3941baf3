import { useState } from 'react';
import { smallerPicture } from '#pages/base/addresses/web-address.ts';
import { t } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { useAppDispatch, useAppSelector } from '#pages/core/store/hooks.ts';
import { globalActions } from '#pages/core/store/slices/global-slice.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { CloseIconButton } from '#pages/ui/buttons/CloseIconButton.tsx';
import { rememberShowCaseClosed } from './announcement-records.ts';
import styles from './ShowCaseModal.module.css';

/** A card on the start screen with one example of what the agent can do. */
export default function ShowCaseModal() {
  const dispatch = useAppDispatch();
  const card = useAppSelector(({ global }) => global.agentConfig?.show_case_modal);
  const cases = useAppSelector(({ global }) => global.agentConfig?.show_cases_list_modal?.cases_list);
  const [chance] = useState(() => Math.random());
  const example = cases?.[Math.floor(chance * cases.length)];

  const close = () => {
    rememberShowCaseClosed();
    dispatch(globalActions.setShowCaseModal(false));
  };
  return (
    <aside className={styles.card} aria-label={card?.title || t('show_case_title')}>
      {example && <img className={styles.picture} src={smallerPicture(example.src, 320)} alt={example.prompt} />}
      <div className={styles.text}>
        <h2 className={styles.title}>{card?.title || t('show_case_title')}</h2>
        <p className={styles.description}>{card?.description || t('show_case_description')}</p>
      </div>
      <Button variant="black" onClick={() => openDialog('showCases')}>
        {card?.btn_text || t('show_case_explore')}
      </Button>
      <CloseIconButton onClick={close} />
    </aside>
  );
}
