import clsx from 'clsx';
import { type MouseEventHandler, type PointerEventHandler, useCallback } from 'react';
import { createPortal } from 'react-dom';
import type { SearchItem } from '#contract/records/message.ts';
import { t } from '#pages/base/translate.ts';
import { ChevronRightIcon } from '#pages/icons/navigation-icons.tsx';
import { hostOf, searchItemTitle } from '../steps/search-sources.ts';
import { SiteIcon } from '../steps/SiteIcon.tsx';
import styles from './SourceCarousel.module.css';

interface SourceCarouselProps {
  readonly id: string;
  /** Stands beside the sources. */
  readonly chip: HTMLElement;
  readonly list: readonly SearchItem[];
  /** The source that is shown, and the step that led there. */
  readonly place: { readonly index: number; readonly step: number };
  readonly onMove: (step: number) => void;
  readonly onOpen: MouseEventHandler;
  /** Keep the sources open while the pointer is on them. */
  readonly hold: Readonly<Record<'onPointerEnter' | 'onPointerLeave', PointerEventHandler>>;
}

/** What the cited pages say, one card at a time. */
export function SourceCarousel({ id, chip, list, place, onMove, onOpen, hold }: SourceCarouselProps) {
  const { index, step } = place;
  const item = list[index] ?? {};
  const { link = '', source, snippet, image_url: picture } = item;
  const host = hostOf(link);
  const show = useCallback((layer: HTMLElement | null) => layer?.showPopover({ source: chip }), [chip]);

  return createPortal(
    // A press would take the focus from whoever writes.
    // oxlint-disable-next-line jsx-a11y/no-static-element-interactions
    <div
      ref={show}
      id={id}
      popover="manual"
      className={styles.layer}
      onMouseDown={(event) => event.preventDefault()}
      {...hold}
    >
      {list.length > 1 && (
        <div className={styles.head}>
          <button
            type="button"
            aria-label={t('search_source_previous')}
            className={styles.back}
            onClick={() => onMove(-1)}
          >
            <ChevronRightIcon />
          </button>
          <button type="button" aria-label={t('search_source_next')} onClick={() => onMove(1)}>
            <ChevronRightIcon />
          </button>
          <span className={styles.count}>
            {index + 1} / {list.length}
          </span>
        </div>
      )}
      <button
        key={index}
        type="button"
        title={link}
        className={clsx(styles.card, step !== 0 && (step > 0 ? styles.fromRight : styles.fromLeft))}
        onClick={onOpen}
      >
        <span className={styles.site}>
          <SiteIcon address={link} />
          {/* The name is what the page calls itself; the host is where the link leads. */}
          {source && source !== host ? `${source} · ${host}` : host}
        </span>
        <span className={styles.title}>{searchItemTitle(item)}</span>
        <span className={styles.snippet}>{snippet || picture || link}</span>
      </button>
    </div>,
    document.body,
  );
}
