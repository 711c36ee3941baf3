import clsx from 'clsx';
import { SidebarCollapseIcon } from '#pages/icons/sidebar-icons.tsx';
import { t } from '#pages/base/translate.ts';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import { SlideThumbnail, twoDigits } from './SlideThumbnail.tsx';
import styles from './SlideSidebar.module.css';

interface SlideSidebarProps {
  readonly sidebarCollapsed: boolean;
  readonly activeSlideIndex: number;
  readonly slidesUrls: readonly string[];
  readonly onToggleSidebar: () => void;
  readonly onSlideClick: (index: number) => void;
}

/** The slides of the deck, small. They show what was published when the editor opened. */
export function SlideSidebar(props: SlideSidebarProps) {
  const { sidebarCollapsed, activeSlideIndex, slidesUrls, onToggleSidebar, onSlideClick } = props;
  return (
    <>
      {sidebarCollapsed && (
        <IconButton tip={t('ppt_sidebar_expand')} className={styles.expand} onClick={onToggleSidebar}>
          <SidebarCollapseIcon />
        </IconButton>
      )}
      {/* It stays, as its pages would have to load again. */}
      <aside className={clsx(styles.sidebar, sidebarCollapsed && styles.collapsed)} inert={sidebarCollapsed}>
        <div className={styles.head}>
          <h2>{t('ppt_sidebar_slide')}</h2>
          <span className={styles.position}>
            {twoDigits(Math.min(activeSlideIndex + 1, slidesUrls.length))}/{twoDigits(slidesUrls.length)}
          </span>
          <IconButton tip={t('ppt_sidebar_collapse')} onClick={onToggleSidebar}>
            <SidebarCollapseIcon />
          </IconButton>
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
    </>
  );
}
