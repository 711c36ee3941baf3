import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { WATERMARK_CHOICE } from '#pages/chat/results/download-task-file.ts';
import type { DialogProps } from '#pages/core/store/dialogs.ts';
import { CustomModal } from '#pages/ui/dialogs/CustomModal.tsx';
import { FormFooter } from '#pages/ui/dialogs/FormFooter.tsx';
import { Radio } from '#pages/ui/fields/Radio.tsx';
import { markHintSeen } from '#pages/ui/hints/seen-hints.ts';
import { useOpeningState } from '#pages/ui/dialogs/use-opening-state.ts';
import styles from './DownloadWatermarkModal.module.css';
import { saveWatermark } from './save-watermark.ts';
import { WatermarkRules } from './WatermarkRules.tsx';

/** Asks once whether downloaded files say that an AI made them; a download waits for it. */
export default function DownloadWatermarkModal({ isOpen, request, close }: DialogProps<'watermark'>) {
  const [isMarked, setIsMarked] = useOpeningState<boolean | undefined>(request, () => undefined);
  const [isSaving, setIsSaving] = useState(false);

  const save = async () => {
    if (isMarked === undefined || isSaving) return;
    setIsSaving(true);
    const isSaved = await saveWatermark(isMarked);
    setIsSaving(false);
    if (!isSaved) return;
    markHintSeen(WATERMARK_CHOICE);
    close();
  };

  const title = t('settings_modal_general_media_download');
  return (
    <CustomModal open={isOpen} title={title} maskClosable={false} closeOnEscape onCancel={close}>
      <p>{t('download_watermark_modal_desc')}</p>
      <Radio.Group
        aria-label={title}
        className={styles.options}
        value={isMarked}
        onChange={({ target }) => setIsMarked(target.value as boolean)}
      >
        <Radio value>{t('download_watermark_with_watermark')}</Radio>
        <Radio value={false}>{t('download_watermark_no_watermark')}</Radio>
        <p className={styles.rules}>
          {t('download_watermark_rules_agree')} <WatermarkRules />
        </p>
      </Radio.Group>
      <FormFooter
        cancelText={t('general_cancel')}
        saveText={t('general_confirm')}
        isSaving={isSaving}
        isDisabled={isMarked === undefined}
        onCancel={close}
        onSave={() => void save()}
      />
    </CustomModal>
  );
}
