import styles from './SidebarSkeleton.module.css';

/** Holds the place of the lists until they are there. */
export function SidebarSkeleton({ isCollapsed }: { readonly isCollapsed: boolean }) {
  return (
    <div className={styles.skeleton} aria-hidden>
      {!isCollapsed && [1, 0.8, 0.6, 0.4].map((opacity) => <div key={opacity} style={{ opacity }} />)}
    </div>
  );
}
