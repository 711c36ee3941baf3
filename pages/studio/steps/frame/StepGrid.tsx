import { useEffect, useEffectEvent, useState, type ReactNode } from 'react';
import { t } from '#pages/base/translate.ts';
import { FullscreenIcon } from '#pages/icons/action-icons.tsx';
import { NextArrowIcon } from '#pages/icons/navigation-icons.tsx';
import { ToolBackArrowIcon, ToolMinimizeIcon } from '#pages/icons/tool-icons.tsx';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { WRITING_PLACES } from '#pages/ui/writing-places.ts';
import styles from './StepGrid.module.css';

interface StepGridProps {
  readonly count: number;
  /** Draws one of the pictures, small or as large as the card. */
  readonly children: (place: number, isLarge: boolean) => ReactNode;
}

/** What uses the arrow keys itself while it has the focus. */
const ARROW_KEY_USERS =
  `${WRITING_PLACES}, select, video, audio, ` +
  ['tab', 'menu', 'menuitem', 'listbox', 'option', 'separator', 'slider', 'radio', 'tree', 'grid', 'dialog']
    .map((role) => `[role="${role}"]`)
    .join();

/** The pictures of one step, two in a row. A click shows one of them large, and the arrow keys page through them. */
export function StepGrid({ count, children }: StepGridProps) {
  const [opened, setOpened] = useState<number>();
  const place = opened === undefined ? undefined : Math.min(opened, count - 1);
  const move = (by: -1 | 1) => setOpened(place === undefined ? 0 : Math.max(0, Math.min(place + by, count - 1)));

  const pressKey = useEffectEvent((event: KeyboardEvent) => {
    const { key, target } = event;
    if (key !== 'ArrowLeft' && key !== 'ArrowRight') return;
    if (event.defaultPrevented || event.altKey || event.ctrlKey || event.metaKey || event.shiftKey) return;
    if (target instanceof Element && target.closest(ARROW_KEY_USERS)) return;
    event.preventDefault();
    move(key === 'ArrowLeft' ? -1 : 1);
  });
  // A hidden tab has no effects, so it hears no keys.
  useEffect(() => {
    addEventListener('keydown', pressKey);
    return () => removeEventListener('keydown', pressKey);
  }, []);

  if (place !== undefined) {
    return (
      <div className={styles.open}>
        {children(place, true)}
        <div className={styles.bar}>
          <IconButton label={t('previous_picture')} disabled={place === 0} onClick={() => move(-1)}>
            <ToolBackArrowIcon />
          </IconButton>
          <IconButton tip={t('minimize')} onClick={() => setOpened(undefined)}>
            <ToolMinimizeIcon />
          </IconButton>
          <IconButton label={t('next_picture')} disabled={place === count - 1} onClick={() => move(1)}>
            <NextArrowIcon />
          </IconButton>
        </div>
      </div>
    );
  }
  return (
    <div className={styles.grid}>
      {Array.from({ length: count }, (_, cell) => (
        <button key={cell} type="button" className={styles.cell} onClick={() => setOpened(cell)}>
          {children(cell, false)}
          <span className={styles.mask}>
            <FullscreenIcon />
            {t('fullscreen')}
          </span>
        </button>
      ))}
    </div>
  );
}
