import clsx from 'clsx';
import { useState } from 'react';
import { t } from '#pages/base/translate.ts';
import { IconButton } from '#pages/ui/IconButton.tsx';
import { SidebarCollapseIcon } from '#pages/icons/sidebar-icons.tsx';
import { SlideThumbnail, twoDigits } from './SlideThumbnail.tsx';
import styles from './SlideSidebar.module.css';

interface SlideSidebarProps {
  readonly slidesUrls: readonly string[];
  readonly activeSlideIndex: number;
  readonly onSlideClick: (index: number) => void;
}

/** The slides of the deck, small. They show what is published: edits are not in them. */
export function SlideSidebar({ slidesUrls, activeSlideIndex, onSlideClick }: SlideSidebarProps) {
  const [isCollapsed, setIsCollapsed] = useState(false);
  const { length } = slidesUrls;
  const position = `${twoDigits(length ? activeSlideIndex + 1 : 1)}/${twoDigits(length)}`;
  const toggle = (
    <IconButton
      label={t(isCollapsed ? 'ppt_sidebar_expand' : 'ppt_sidebar_collapse')}
      onClick={() => setIsCollapsed(!isCollapsed)}
    >
      <SidebarCollapseIcon />
    </IconButton>
  );
  if (isCollapsed) return <div className={styles.expand}>{toggle}</div>;
  return (
    <aside className={styles.sidebar}>
      <div className={styles.head}>
        <h2>{t('ppt_sidebar_slide')}</h2>
        <span className={styles.position}>{position}</span>
        {toggle}
      </div>
      <ol className={clsx('visual-scrollbar-hide', styles.slides)}>
        {slidesUrls.map((url, index) => (
          <li key={url}>
            <SlideThumbnail
              slideUrl={url}
              slideNumber={index + 1}
              isActive={index === activeSlideIndex}
              onClick={() => onSlideClick(index)}
            />
          </li>
        ))}
      </ol>
    </aside>
  );
}
