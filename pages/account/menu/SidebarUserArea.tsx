import { ProfileMenu } from './ProfileMenu.tsx';
import styles from './ProfileMenu.module.css';

/** The bottom of the sidebar while somebody is signed in. */
export function SidebarUserArea({ isCollapsed }: { readonly isCollapsed: boolean }) {
  return (
    <footer className={styles.area}>
      <ProfileMenu isCollapsed={isCollapsed} />
    </footer>
  );
}
