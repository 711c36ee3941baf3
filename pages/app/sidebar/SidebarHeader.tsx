import { ProductLogoIcon } from '#pages/icons/product-logos.tsx';
import { SidebarCollapseIcon, SidebarExpandIcon } from '#pages/icons/sidebar-icons.tsx';
import { t } from '#pages/base/translate.ts';
import { isMac } from '#pages/core/platform.ts';
import { IconButton } from '#pages/ui/buttons/IconButton.tsx';
import styles from './Sidebar.module.css';

interface SidebarHeaderProps {
  readonly menuCollapsed: boolean;
  readonly onToggleExpand: () => void;
}

export function SidebarHeader({ menuCollapsed, onToggleExpand }: SidebarHeaderProps) {
  const label = t(menuCollapsed ? 'expand_sidebar' : 'collapse_sidebar');
  const tip = (
    <>
      {label}
      <span className={styles.key}>{isMac() ? '⌘.' : 'Ctrl+.'}</span>
    </>
  );
  return (
    <header className={styles.header}>
      {!menuCollapsed && (
        <span className={styles.logo}>
          <ProductLogoIcon />
        </span>
      )}
      <IconButton
        key={label}
        tip={tip}
        label={label}
        placement={menuCollapsed ? 'right' : 'bottom'}
        className={menuCollapsed ? styles.expand : styles.collapse}
        onClick={onToggleExpand}
      >
        {menuCollapsed && (
          <span className={styles.expandLogo}>
            <ProductLogoIcon />
          </span>
        )}
        <span className={styles.expandIcon}>{menuCollapsed ? <SidebarExpandIcon /> : <SidebarCollapseIcon />}</span>
      </IconButton>
    </header>
  );
}
