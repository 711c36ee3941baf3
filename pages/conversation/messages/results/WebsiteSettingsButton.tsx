import { useRef } from 'react';
import { tIn } from '#pages/base/translate.ts';
import { WatermarkHint } from '#pages/content/WatermarkHint.tsx';
import { openDialog } from '#pages/core/store/dialogs.ts';
import { Button } from '#pages/ui/buttons/Button.tsx';
import { Hint } from '#pages/ui/hints/Hint.tsx';
import { useHasComeIntoView } from '#pages/ui/scrolling/use-has-come-into-view.ts';
import { useOneTimeTooltip } from '#pages/ui/hints/use-one-time-tooltip.ts';

interface WebsiteSettingsButtonProps {
  readonly chatId: number;
  readonly websiteId: number;
  readonly language?: string;
}

/** Opens the settings of a site. At first sight a hint says what they are good for. */
export function WebsiteSettingsButton({ chatId, websiteId, language }: WebsiteSettingsButtonProps) {
  const button = useRef<HTMLButtonElement>(null);
  const isSeen = useHasComeIntoView(button);
  const { tooltipHasShowed, handleCloseTip } = useOneTimeTooltip({ key: 'watermark', autoClose: isSeen });
  const hasTip = isSeen && !tooltipHasShowed.watermark;
  return (
    <Hint text={hasTip && <WatermarkHint onClose={handleCloseTip} />} open={hasTip}>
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
