import { useRef } from 'react';
import { t, tIn } from '#pages/base/translate.ts';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { Button } from '#pages/ui/Button.tsx';
import { Hint } from '#pages/ui/Hint.tsx';
import { useHasComeIntoView } from '#pages/ui/use-has-come-into-view.ts';
import { useOneTimeTooltip } from '#pages/ui/use-one-time-tooltip.ts';
import styles from './WebsiteSettingsButton.module.css';

interface WebsiteSettingsButtonProps {
  readonly chatId: number;
  readonly websiteId: number;
  readonly language?: string;
}

/** Opens the settings of a site. Who sees it for the first time is told what they are good for. */
export function WebsiteSettingsButton({ chatId, websiteId, language }: WebsiteSettingsButtonProps) {
  const button = useRef<HTMLButtonElement>(null);
  const isSeen = useHasComeIntoView(button);
  const { tooltipHasShowed, handleCloseTip } = useOneTimeTooltip({ key: 'watermark', autoClose: isSeen });
  const hasTip = isSeen && !tooltipHasShowed.watermark;
  return (
    <Hint text={hasTip && <Tip onClose={handleCloseTip} />} open={hasTip}>
      <Button
        ref={button}
        variant="gray"
        onClick={() => {
          handleCloseTip();
          openDialog('websiteSettings', { chatId, websiteId });
        }}
      >
        {tIn(language, 'website_settings')}
      </Button>
    </Hint>
  );
}

function Tip({ onClose }: { readonly onClose: () => void }) {
  return (
    <div className={styles.tip}>
      <p>
        <strong>{t('watermark_tooltip_title')}</strong>
        {t('watermark_tooltip_desc')}
      </p>
      <button type="button" aria-label={t('close')} className={styles.close} onClick={onClose}>
        <SmallCloseIcon />
      </button>
    </div>
  );
}
