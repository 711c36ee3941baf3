import clsx from 'clsx';
import type { ComponentProps } from 'react';
import { t } from '#pages/base/translate.ts';
import { SmallCloseIcon } from '#pages/icons/action-icons.tsx';
import { IconTooltip } from '#pages/ui/hints/IconTooltip.tsx';
import styles from './NewFeatureTip.module.css';

interface NewFeatureTipProps extends ComponentProps<typeof IconTooltip> {
  readonly onClose: () => void;
}

/** Points at something new until the user closes it. */
export function NewFeatureTip({
  tooltipText,
  tooltipClassName,
  overlayInnerStyle,
  onClose,
  ...rest
}: NewFeatureTipProps) {
  const isBelow = rest.placement?.startsWith('bottom');
  return (
    <IconTooltip
      {...rest}
      tooltipClassName={clsx('new-feature-hover-tip', tooltipClassName)}
      overlayInnerStyle={{ background: 'var(--blue_600)', ...overlayInnerStyle }}
      tooltipText={
        <div className={styles.tip}>
          <span className={clsx(styles.arrow, isBelow && styles.up)} />
          {tooltipText}
          <button type="button" className={styles.close} aria-label={t('close')} onClick={onClose}>
            <SmallCloseIcon />
          </button>
        </div>
      }
    />
  );
}
